/** All that can be shown before the other texts have come. */
export default {
  vorkanta: 'Vorkanta',
  slogan: 'Take on the fourth industrial revolution with',
  smart_factory: 'SMART FACTORY 4.0',
  continuous_production: 'Continuous Production',

  login: 'Login',
  login_msg: 'Enter your credentials',
  remember_username: 'Remember email',
  email: 'Email',
  invalid_email: 'Invalid email',
  password: 'Password',
  required_field: 'Required field',
  required: 'Required',
  logout: 'Logout',

  click_badge_to_download_app: 'Click on the badge below to download the app from the store',
  not_supported_windows_phone: 'We are sorry, at the moment Windows Mobile is not supported',

  app_configuration_in_progress: 'App configuration in progress...',
  app_connection_error: 'A connection error is occurred...',
  update_available: 'Update available',
  update_available_msg: 'To continue you need to update the app',
  store_update_msg: 'New version of the application is available on the store. Please, update.',
  waiting_for_update: 'Waiting for update',
  update_in_progress: 'Update in progress',
  update_failed: 'Update failed',
  error_with_code: 'Error: ',

  settings_unusable: "The program can't be started",
  settings_unusable_des: 'Its settings are missing or damaged. Please report this to whoever looks after the installation:',

  warning: 'Warning',
  error: 'Error',
  code: 'Code',
  generic_error: 'An error has occurred. We apologize for the inconvenience.',
  notification_has_failed: 'An error has occurred while sending notifications',
  part_not_loaded: 'A part of the program could not be loaded. If it happens again, please reload the page.',
  part_needs_connection: 'There is no internet connection to load this part of the program. Please try again later.',
  error_file_url: 'The url is not valid',
  no_internet_connection: 'No internet connection',
  interrupted_connection: '<b>Internet connection is restored...</b><p>If problems occure we raccomanded to reload the page.</p>',

  ok: 'Ok',
  close: 'Close',
  retry: 'Retry',
  reload: 'Reload',
}
