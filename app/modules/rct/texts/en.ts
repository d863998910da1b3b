/**
 * English texts of the module, whose keys the Italian ones must match.
 */
export default {
  RCT: 'React',
  RCT_CODE: 'RCT',
  REACT_CODE: 'RCT',
  RCT_MANAGER: 'RCT - Manager',
  RCT_MANAGER_SM: 'Manager',

  applets: 'Applets',
  applet_details: 'Scheda applet',
  executed_actions: 'Executed actions',
}
