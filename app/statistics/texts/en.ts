/** Texts shared by all statistics pages. */
export default {
  weekly: 'Weekly',
  monthly: 'Monthly',
  weeks: 'Weeks',
  months: 'Months',
  statistics_view: 'View',
  edit_target: 'Edit target',
  current_target: 'Current target',
  since_until_range: 'Select an interval of maximum 3 years',
  invalid_range: 'You have selected a too large interval',
  target_period_spec: 'If is not set any value will only change the current target. Alternatively you can specify a period which the value change',
}
