/*
 * Holds the Italian wording of the start texts, which can be shown before the full tables are
 * loaded. The translation service puts this table under `it` beside the English one and reads both
 * by the same keys. The English file is imported only as a type, so it decides which keys must
 * exist here but adds no code.
 */
import type en from './start.en'

/**
 * The English table sets the keys: a text added there without its Italian counterpart, or a
 * misspelled key here, fails the type check. Only the keys are compared, so a sentence whose
 * meaning has changed in English has to be updated by hand.
 */
const it: Record<keyof typeof en, string> = {
  vorkanta: 'Vorkanta',
  slogan: 'Affronta la quarta rivoluzione industriale con',
  smart_factory: 'SMART FACTORY 4.0',
  continuous_production: 'Produzione Continua',

  login: 'Accedi',
  login_msg: 'Inserisci le tue credenziali',
  remember_username: 'Ricorda email',
  email: 'Email',
  invalid_email: 'Email non valida',
  password: 'Password',
  required_field: 'Campo obbligatorio',
  required: 'Obbligatorio',
  logout: 'Esci',

  click_badge_to_download_app: "Clicca sul badge qui sotto per scaricare l'applicazione dallo store",
  not_supported_windows_phone: 'Siamo spiacenti ma al momento Windows Mobile non è supportato',

  app_configuration_in_progress: 'Configurazione app in corso...',
  app_connection_error: 'Si è verificato un errore di connessione...',
  update_available: 'Aggiornamento disponibile',
  update_available_msg: "Per proseguire è necessario aggiornare l'app",
  store_update_msg: "É disponibile una nuova versione nello store. Per proseguire è necessario aggiornare l'app.",
  waiting_for_update: "In attesa dell'aggiornamento",
  update_in_progress: 'Aggiornamento in corso',
  update_failed: 'Aggiornamento fallito',
  error_with_code: 'Errore: ',

  settings_unusable: 'Impossibile avviare il programma',
  settings_unusable_des: "Le impostazioni mancano o sono danneggiate. Segnalalo a chi gestisce l'installazione:",

  warning: 'Attenzione',
  error: 'Errore',
  code: 'Codice',
  generic_error: 'Si è verificato un errore. Ci scusiamo per il disagio.',
  notification_has_failed: "Si è verificato un errore durante l'invio delle notifiche",
  part_not_loaded: 'Impossibile caricare una parte del programma. Se succede ancora, ricarica la pagina.',
  part_needs_connection: 'Manca la connessione a internet per caricare questa parte del programma. Riprova più tardi.',
  error_file_url: "L'url non è valida",
  no_internet_connection: 'Connessione internet assente',
  interrupted_connection: '<b>La connessione internet è stata ripristinata...</b><p>In caso di problemi è consigliato ricaricare la pagina.</p>',

  ok: 'Ok',
  close: 'Chiudi',
  retry: 'Riprova',
  reload: 'Ricarica',
}

/**
 * When all Italian texts are loaded, their table replaces this one instead of being merged with
 * it. A key that is missing there is then looked up in English, no longer here.
 */
export default it
