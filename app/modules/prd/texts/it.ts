import type en from './en'

const it: Record<keyof typeof en, string> = {
  PRD: 'Produzione',
  PRD_CODE: 'PRO',
  PRODUCTION_CODE: 'PRO',
  PRC: 'PRD su Commessa',
  'PRODUCTION-ORDER_CODE': 'PRC',
  PRC_CODE: 'PRC',
  PRD_SERIES: 'Produzione in serie',
  PRD_OPERATOR: 'PRO - Operatore',
  PRD_SUPERVISOR: 'PRO - Supervisore',
  PRD_MANAGER: 'PRO - Manager',
  PRD_OPERATOR_SM: 'Operatore',
  PRD_SUPERVISOR_SM: 'Supervisore',
  PRD_MANAGER_SM: 'Manager',

  productions_archive: 'Archivio produzioni',
  templates: 'Template',
  template: 'Template',

  activities: 'Attività',
  activity: 'Attività',
  archive_activities: 'Attività completate',
  orders: 'Commesse',
  order: 'Commessa',
  orders_archive: 'Archivio commesse',

  since: 'Dal',
  until: 'Al',
  value: 'Valore',
  values: 'Valori',
  type: 'Tipologia',
  STRING: 'Testuale',
  NUMERIC: 'Numerica',
  ENUM: 'Lista di valori',
  no_values: 'Nessun valore',
  no_properties: 'Nessuna proprietà',
  po: 'PO',
  add_value: 'Aggiungi valore',
  process_capability: 'Capacità di processo',
  end_activity: 'Termina attività',
  question_end_activity: "Sei sicuro di voler terminare l'attività?",
  instantiation_roles: 'Ruoli avvio produzione',
  instantiation_roles_des: "Ruoli che hanno l'autorizzazione per avviare una nuova produzione",
}

export default it
