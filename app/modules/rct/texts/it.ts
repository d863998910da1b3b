/*
 * Italian texts; the `Record` type makes a key that is missing here a type error.
 */
import type en from './en'

const it: Record<keyof typeof en, string> = {
  RCT: 'React',
  RCT_CODE: 'RCT',
  REACT_CODE: 'RCT',
  RCT_MANAGER: 'RCT - Manager',
  RCT_MANAGER_SM: 'Manager',

  applets: 'Applet',
  applet_details: 'Scheda applet',
  executed_actions: 'Azioni eseguite',
}

export default it
