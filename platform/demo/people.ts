/*
 * Lists the people of the demonstration, from whom `createOrganisation` makes the users. Two small
 * helpers keep the list short: one adds a single person of the main company with individual
 * details, the other a whole group of people who differ only in name and roles. Groups and tags
 * are given as text here and become ids when the users are created. The users are added in the
 * order of this list, so a person inserted in the middle shifts those who follow.
 */
import { userTypes } from '../../app/core/constants.ts'

/**
 * Takes out the roles that are needed under these names, one of them shortened to keep the list
 * readable. The others stay in `module`, from which the next statement picks.
 */
const { SUPER_ADMIN, SALES_AGENT, ADMIN, MNT_MAINTENANCE_ASSISTANCE: MNT_ASSISTANT, ...module } = userTypes
/**
 * Each name must be a key of `userTypes` that the statement above has not taken out already, since
 * the rest object lacks those.
 */
const {
  MNT_OPERATOR, MNT_MANAGER, MNT_SUPERVISOR, DCTX_CONSUMER, DCTX_MANAGER, PRD_OPERATOR, PRD_SUPERVISOR, PRD_MANAGER,
  TEL_READER, TEL_MANAGER, RCT_MANAGER, WRH_MANAGER,
} = module

/**
 * What the list says about a person. Only name, group and roles are required; `createOrganisation`
 * supplies a value for each of the other fields when it is left out.
 */
export interface Person {
  /**
   * Split at the spaces: the first word becomes the first name and all others the surname. A
   * surname of two words therefore works, but a first name of two words would lose its second one
   * to the surname. The email address is derived from the name as well, so a different spelling
   * changes the address used to sign in.
   */
  name: string
  /** The name of the person's group. */
  group: string
  /**
   * Any of the values in `userTypes`, in any number. An empty list is allowed and gives a user
   * without a role, which the list below uses once.
   */
  roles: (typeof userTypes)[keyof typeof userTypes][]
  /**
   * Italian when left out. This differs from the default of the users' collection, which is
   * English but doesn't take effect for people from this list.
   */
  language?: 'en' | 'it'
  /**
   * Become categories of the person's own group, so the same text in two groups is looked up
   * separately for each. Left out, the user has no categories.
   */
  tags?: string[]
  /** The hourly price in euros. */
  price?: number
  /**
   * A single field, so a person is either locked or deactivated, not both. Left out, the account
   * is neither.
   */
  state?: 'locked' | 'deactivated'
}

/**
 * `rest` is spread last, so a name, group or roles given there would win over the other arguments.
 * The group's name must be spelled as in `groups.ts`, because the users find their group by it.
 */
const valdorsa = (name: string, roles: Person['roles'], rest: Partial<Person> = {}): Person =>
  ({ name, group: 'Meccanica Valdorsa', roles, ...rest })

/**
 * Takes the roles by name, so a name can occur only once in a call. Tags, price and state can't be
 * given this way: these users have no categories and no hourly price, and their accounts are open.
 * Without `language` the field is present but undefined, which still leads to Italian, because
 * `createOrganisation` fills it with `??`.
 */
const others = (group: string, people: Record<string, Person['roles']>, language?: Person['language']): Person[] =>
  Object.entries(people).map(([name, roles]) => ({ name, group, roles, language }))

/** First name, then surname. */
export const people: Person[] = [
  ...others('Vorkanta', {
    'Irene Castaldi': [SUPER_ADMIN],
    'Oliver Haskins': [SUPER_ADMIN],
    'Tommaso Reggiani': [SALES_AGENT],
    'Federica Lunardi': [SALES_AGENT],
  }, 'en'),

  valdorsa('Laura Benassi', [ADMIN], { language: 'en', tags: ['Office'] }),
  valdorsa('Giorgio Tamburini', [ADMIN], { tags: ['Office'] }),
  valdorsa('Chiara Montesi', [PRD_MANAGER, PRD_SUPERVISOR, DCTX_MANAGER], { language: 'en', tags: ['Office'], price: 38.5 }),
  valdorsa('Stefano Galvani', [PRD_MANAGER, RCT_MANAGER, TEL_MANAGER, DCTX_MANAGER], { tags: ['Office'], price: 41 }),
  valdorsa('Paolo Ferrabosco', [PRD_SUPERVISOR, DCTX_CONSUMER], { tags: ['Shift A'], price: 31.2 }),
  valdorsa('Silvia Ronchetti', [PRD_SUPERVISOR, DCTX_CONSUMER, TEL_READER], { tags: ['Shift B'], price: 31.2 }),
  valdorsa('Davide Corradini', [PRD_SUPERVISOR, DCTX_CONSUMER], { tags: ['Shift C'], price: 30.4 }),
  valdorsa('Marco Pellizzari', [PRD_OPERATOR, DCTX_CONSUMER], { language: 'en', tags: ['Shift A', 'Turning'], price: 24.8 }),
  valdorsa('Elena Zanforlin', [PRD_OPERATOR, DCTX_CONSUMER], { tags: ['Shift A', 'Assembly'], price: 23.9 }),
  valdorsa('Luca Bragantini', [PRD_OPERATOR, DCTX_CONSUMER], { tags: ['Shift A', 'Turning'], price: 24.8 }),
  valdorsa('Fatima El Mansouri', [PRD_OPERATOR, DCTX_CONSUMER], { tags: ['Shift A', 'Assembly'], price: 23.9 }),
  valdorsa('Andrea Cestari', [PRD_OPERATOR, DCTX_CONSUMER], { tags: ['Shift B', 'Turning'], price: 25.1 }),
  valdorsa('Ioana Petrescu', [PRD_OPERATOR, DCTX_CONSUMER], { language: 'en', tags: ['Shift B', 'Assembly'], price: 23.4 }),
  valdorsa('Matteo Sgarbossa', [PRD_OPERATOR, DCTX_CONSUMER], { tags: ['Shift B', 'Painting'], price: 24.2 }),
  valdorsa('Giulia Trevisani', [PRD_OPERATOR, DCTX_CONSUMER], { tags: ['Shift B', 'Assembly'], price: 23.9 }),
  valdorsa('Roberto Quaglia', [PRD_OPERATOR, DCTX_CONSUMER], { tags: ['Shift C', 'Painting'], price: 24.2, state: 'locked' }),
  valdorsa('Amadou Diallo', [PRD_OPERATOR, DCTX_CONSUMER], { language: 'en', tags: ['Shift C', 'Turning'], price: 24.8 }),
  valdorsa('Sara Mantovan', [PRD_OPERATOR, DCTX_CONSUMER], { tags: ['Shift C', 'Assembly'] }),
  valdorsa('Claudio Bressanin', [PRD_OPERATOR, DCTX_CONSUMER], { tags: ['Shift C'], price: 23.4, state: 'deactivated' }),
  valdorsa('Nicola Vianello', [PRD_OPERATOR, MNT_OPERATOR, DCTX_CONSUMER], { language: 'en', tags: ['Shift A', 'Turning'], price: 26.3 }),
  valdorsa('Valentina Orsatti', [MNT_MANAGER, DCTX_MANAGER], { language: 'en', tags: ['Office'] }),
  valdorsa('Enrico Dalla Costa', [MNT_SUPERVISOR], { tags: ['Workshop'] }),
  valdorsa('Simone Bellomi', [MNT_ASSISTANT], { tags: ['Workshop', 'Electrical'] }),
  valdorsa('Katarzyna Nowicka', [MNT_ASSISTANT, DCTX_CONSUMER], { language: 'en', tags: ['Workshop', 'Electrical'] }),
  valdorsa('Piero Lovison', [MNT_ASSISTANT], { tags: ['Workshop', 'Hydraulics'] }),
  valdorsa('Daniele Fusaro', [MNT_ASSISTANT], { tags: ['Workshop', 'Hydraulics'], state: 'locked' }),
  valdorsa('Michela Toffanin', [MNT_OPERATOR], { language: 'en', tags: ['Shift A'] }),
  valdorsa('Gianni Scapolo', [MNT_OPERATOR], { tags: ['Shift B'] }),
  valdorsa('Alessia Marangon', [WRH_MANAGER], { language: 'en', tags: ['Logistics'] }),
  valdorsa('Riccardo Baldan', [WRH_MANAGER, DCTX_CONSUMER], { tags: ['Logistics'] }),
  valdorsa('Francesca Novello', [DCTX_MANAGER], { tags: ['Office', 'Quality'] }),
  valdorsa('Hans Oberleitner', [DCTX_CONSUMER, TEL_READER], { language: 'en', tags: ['Quality'] }),
  valdorsa('Beatrice Calzavara', [TEL_MANAGER], { tags: ['Office'] }),
  valdorsa('Omar Haddad', [RCT_MANAGER, TEL_READER], { language: 'en', tags: ['Office'] }),
  valdorsa('Teresa Zambonin', [], { tags: ['Office'] }),
  valdorsa('Ugo Pavanello', [MNT_ASSISTANT], { tags: ['Workshop'], state: 'deactivated' }),

  ...others('Caseificio Pian di Rovo', {
    'Anna Rovaris': [ADMIN], 'Bruno Gheda': [MNT_OPERATOR], 'Cinzia Paterlini': [MNT_OPERATOR],
  }),
  ...others('Cartiera Lunamonte', {
    'Ettore Salvagno': [ADMIN], 'Monica Bertuzzi': [MNT_OPERATOR], 'Igor Kovac': [MNT_OPERATOR], 'Dario Mezzadri': [MNT_OPERATOR],
  }),
  ...others('Vetreria Sassobruno', { 'Lucia Ferrantini': [ADMIN], 'Renato Ghislandi': [MNT_OPERATOR] }),
  ...others('Tessitura Albaspina', { 'Carla Vimercati': [MNT_OPERATOR] }),
  ...others('Dalvorne', {
    'Helen Marwick': [ADMIN], 'Peter Lindqvist': [PRD_MANAGER], 'Joanna Birch': [MNT_MANAGER, MNT_SUPERVISOR],
    'Colin Ashdown': [PRD_SUPERVISOR], 'Priya Raman': [PRD_OPERATOR], 'Tom Fairley': [PRD_OPERATOR], 'Agnes Holm': [MNT_ASSISTANT],
    'Ruth Calloway': [DCTX_MANAGER, TEL_READER],
  }, 'en'),
  ...others('Penlowe', { 'Edith Trevanion': [ADMIN], 'Jack Penhale': [MNT_OPERATOR] }, 'en'),
  ...others('Harrowmere', { 'Samuel Thorne': [MNT_OPERATOR] }, 'en'),
  ...others('Fonderie Arcoverde', {
    'Vittorio Nardelli': [ADMIN], 'Sofia Brambati': [PRD_OPERATOR], 'Bruno Calligari': [PRD_MANAGER], 'Marta Pozzoli': [PRD_OPERATOR],
    'Ivano Ceresa': [MNT_MANAGER], 'Lidia Fusetti': [DCTX_MANAGER],
  }),
  ...others('Imballaggi Torrechiara', {
    'Massimo Orlandelli': [ADMIN], 'Rita Cavazzuti': [WRH_MANAGER], 'Gino Saltarelli': [PRD_SUPERVISOR], 'Noemi Bolzoni': [PRD_OPERATOR],
  }),
  ...others('Stampi Rivalunga', { 'Gabriele Toniolo': [ADMIN], 'Ilenia Roveda': [DCTX_CONSUMER] }),
]
