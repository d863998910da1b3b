import dctx from './dctx/texts/en'
import maintenance from './maintenance/texts/en'
import prd from './prd/texts/en'
import rct from './rct/texts/en'
import tel from './tel/texts/en'
import wrh from './wrh/texts/en'

/** Where two modules share a key, the later one's text is shown. */
export default {
  ...wrh,
  ...tel,
  ...rct,
  ...prd,
  ...maintenance,
  ...dctx,
}
