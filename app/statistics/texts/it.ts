/**
 * Italian wording for the statistics pages, under the same keys as the English table, so that a
 * look-up works in either language.
 */
export default {
  weekly: 'Settimanale',
  monthly: 'Mensile',
  weeks: 'Settimane',
  months: 'Mesi',
  statistics_view: 'Visualizzazione',
  edit_target: 'Modifica target',
  current_target: 'Target attuale',
  since_until_range: 'Selezionare un periodo di massimo 3 anni',
  invalid_range: 'Hai selezionato un intervallo troppo grande',
  target_period_spec: 'Senza un periodo cambia solo il target attuale, altrimenti il target vale per il periodo indicato',
}
