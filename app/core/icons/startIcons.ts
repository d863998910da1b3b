import { addPaths } from './registry'

/** Icons of the login screen as inline paths, so that it needn't load the icon package with those of all other screens. */
addPaths({
  'fa-lock': 'M6 9V7a6 6 0 0 1 12 0v2a3 3 0 0 1 3 3v9a3 3 0 0 1-3 3H6a3 3 0 0 1-3-3v-9a3 3 0 0 1 3-3zm3 0h6V7a3 3 0 0 0-6 0z',
  'fa-warning':
    'M14 2.2l9.6 17.3A2.4 2.4 0 0 1 21.5 23h-19a2.4 2.4 0 0 1-2.1-3.5L10 2.2a2.3 2.3 0 0 1 4 0zM12 7.5a1.5 1.5 0 0 0-1.5 1.6l.4 5.5a1.1 1.1 0 0 0 2.2 0l.4-5.5A1.5 1.5 0 0 0 12 7.5zm0 9a1.5 1.5 0 1 0 0 3 1.5 1.5 0 1 0 0-3z',
})
