import dctx from './dctx/texts/it'
import maintenance from './maintenance/texts/it'
import prd from './prd/texts/it'
import rct from './rct/texts/it'
import tel from './tel/texts/it'
import wrh from './wrh/texts/it'

/** Where two modules share a key, the later one's text is shown. */
export default {
  ...wrh,
  ...tel,
  ...rct,
  ...prd,
  ...maintenance,
  ...dctx,
}
