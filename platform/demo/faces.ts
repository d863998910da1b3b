/*
 * Maps full names to the features from which the portraits are drawn. `createFiles` looks up each
 * key among the users and sets the image on the user it finds, so a key must match a full name
 * exactly; one without a user would stop the creation of the files. It also passes the position of
 * the entry to `portrait`, so new entries at the end leave the positions of the others as they
 * are.
 */
import type { Face } from './portraits.ts'

/**
 * Shared colours for hair; an entry can also give its own, as the one with the scarf does.
 */
const hair = { black: '#231d1c', brown: '#5b3a29', fair: '#c99a5b', red: '#a34f2a', grey: '#9a9a9a' }
/**
 * Used only where an entry sets `skin`; the others leave the choice to `portrait`.
 */
const skin = { tan: '#d9a077', brown: '#a9714b', deep: '#75492f' }

/** The portraits of about half of the people; the others have none, and the program shows their initials. */
export const faces: Record<string, Face> = {
  'Irene Castaldi': { hair: 'bob', colour: hair.black, glasses: true },
  'Oliver Haskins': { hair: 'parted', colour: hair.fair },
  'Tommaso Reggiani': { hair: 'short', colour: hair.brown, beard: true },
  'Laura Benassi': { hair: 'long', colour: hair.brown },
  'Giorgio Tamburini': { hair: 'bald', colour: hair.grey, beard: true, glasses: true },
  'Chiara Montesi': { hair: 'bun', colour: hair.red },
  'Stefano Galvani': { hair: 'parted', colour: hair.grey, glasses: true },
  'Silvia Ronchetti': { hair: 'bob', colour: hair.fair },
  'Davide Corradini': { hair: 'short', colour: hair.black, beard: true, skin: skin.tan },
  'Marco Pellizzari': { hair: 'curls', colour: hair.brown },
  'Fatima El Mansouri': { hair: 'scarf', colour: '#3a7d8c', skin: skin.tan },
  'Andrea Cestari': { hair: 'short', colour: hair.brown },
  'Ioana Petrescu': { hair: 'long', colour: hair.black },
  'Matteo Sgarbossa': { hair: 'parted', colour: hair.red, beard: true },
  'Giulia Trevisani': { hair: 'curls', colour: hair.brown, glasses: true },
  'Amadou Diallo': { hair: 'short', colour: hair.black, skin: skin.deep },
  'Nicola Vianello': { hair: 'parted', colour: hair.brown, beard: true, skin: skin.tan },
  'Valentina Orsatti': { hair: 'long', colour: hair.fair, glasses: true },
  'Simone Bellomi': { hair: 'curls', colour: hair.black, beard: true, skin: skin.tan },
  'Katarzyna Nowicka': { hair: 'bun', colour: hair.fair },
  'Piero Lovison': { hair: 'bald', colour: hair.grey },
  'Alessia Marangon': { hair: 'bob', colour: hair.brown },
  'Hans Oberleitner': { hair: 'parted', colour: hair.fair, beard: true },
  'Omar Haddad': { hair: 'short', colour: hair.black, beard: true, skin: skin.brown },
  'Anna Rovaris': { hair: 'bun', colour: hair.grey, glasses: true },
  'Igor Kovac': { hair: 'short', colour: hair.fair },
  'Helen Marwick': { hair: 'long', colour: hair.red },
  'Vittorio Nardelli': { hair: 'bald', colour: hair.brown, beard: true, skin: skin.tan },
}
