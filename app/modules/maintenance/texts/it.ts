/*
 * Gives the Italian wording for the text keys of maintenance. The keys are taken from the type of
 * `./en`, so a key that is added or dropped there fails type checking here until this object
 * follows. The import is erased when compiled, so the English texts aren't loaded along with
 * these.
 */
import type en from './en'

/**
 * Only the keys are checked: a value may be any string, so a text left in English goes unnoticed.
 */
const it: Record<keyof typeof en, string> = {
  MNT: 'Manutenzione',
  MNT_CODE: 'MNT',
  MAINTENANCE_CODE: 'MNT',
  MFC: 'MNT per clienti',
  MFC_CODE: 'MFC',
  MNT_OPERATOR: 'MNT - Operatore',
  MNT_MAINTENANCE_ASSISTANT: 'MNT - Manutentore',
  MNT_MANAGER: 'MNT - Manager',
  MNT_SUPERVISOR: 'MNT - Supervisore',
  MNT_OPERATOR_SM: 'Operatore',
  MNT_MAINTENANCE_ASSISTANT_SM: 'Manutentore',
  MNT_MANAGER_SM: 'Manager',
  MNT_SUPERVISOR_SM: 'Supervisore',

  requests: 'Richieste',
  request: 'Richiesta',
  planning: 'Pianificazione',
  mnt_activity: 'Attività di manutenzione',
  statistics: 'Statistiche',

  week: 'Settimana',
  month: 'Mese',
  since_range: 'Dal',
  until_range: 'Al',
  description: 'Descrizione',
  title: 'Titolo',
  category: 'Categoria',
  quantity: 'Quantità',
  time: 'Tempo',
  target: 'Target',
  legend: 'Legenda',
  show_legend: 'Mostra legenda',
  good_average: 'Media positiva',
  bad_average: 'Media negativa',
  edit_work_duration: 'Modifica durata lavorativa',
  working_duration: 'Durata lavorativa',
  activity_schedule_roles: 'Ruoli pianificazione attività',
  activity_schedule_roles_des: "Ruoli che hanno l'autorizzazione per pianificare una nuova attività di manutenzione",
}

export default it
