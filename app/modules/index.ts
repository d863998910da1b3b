/*
 * Gathers the modules of the app into one list, which `addModule` registers one by one.
 * `customersMenu` is an entry of its own beside the maintenance module.
 */
import type { AppModule } from '@/core/pages/pages'
import dctx from './dctx/module'
import { customersMenu } from './maintenance/customersMenu'
import maintenance from './maintenance/module'
import prc from './prc/module'
import prd from './prd/module'
import rct from './rct/module'
import tel from './tel/module'
import wrh from './wrh/module'

export const appModules: AppModule[] = [wrh, tel, rct, prd, prc, maintenance, customersMenu, dctx]
