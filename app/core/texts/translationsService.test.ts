/*
 * Checks how the service picks a language, switches it and falls back when a text is missing. The
 * loaders are fakes that resolve at once. The service keeps its state in module variables, so the
 * later tests import a fresh copy, while the first ones share one.
 */
import { expect, it, vi } from 'vitest'
import { getAvailables, getCurrent, loadTexts, setCurrent, startTexts, t } from './translationsService'

/**
 * Ids in the order in which their locales were applied; it is not emptied between tests.
 */
const locales: string[] = []
const tableOf = (id: string, texts: Record<string, string>) =>
  vi.fn(() => Promise.resolve({ texts, applyLocale: () => void locales.push(id) }))
const loaders = {
  en: tableOf('en', { home: 'Home', only_english: 'Only', greeting: 'Hello {{name}}' }),
  it: tableOf('it', { home: 'Inizio', only_italian: 'Solo' }),
}
const [english, italian] = getAvailables() as [ReturnType<typeof getCurrent>, ReturnType<typeof getCurrent>]

// Only the part before the hyphen counts, and case matters: `IT` matches no id and so gives
// English.
it.each([['it-IT', 'it'], ['it', 'it'], ['en-US', 'en'], ['fr-FR', 'en'], ['IT', 'en'], ['', 'en']])('starts from %s in %s', (browser, id) => {
  startTexts(loaders, browser)
  expect(getCurrent().id).toBe(id)
})

it('switches all texts, and falls back to English and then to the key', async () => {
  startTexts(loaders, 'en')
  expect(t('login')).toBe('Login')
  await loadTexts()
  expect([t('home'), t('only_italian'), t('greeting', { name: '<b>Ann</b>' })]).toEqual(['Home', 'only_italian', 'Hello <b>Ann</b>'])

  // `loadTexts` has run before, so `setCurrent` now loads the texts itself. It doesn't return that
  // promise, hence the polling below.
  setCurrent(italian)
  await vi.waitFor(() => expect(t('home')).toBe('Inizio'))
  expect([t('only_english'), t('nowhere'), document.documentElement.lang]).toEqual(['Only', 'nowhere', 'it'])

  // An unsupported language stays the current one, but its texts come from the English table,
  // which is already loaded.
  setCurrent({ id: 'fr', description: 'Français', icon: 'fr' })
  expect([getCurrent().id, t('home')]).toEqual(['fr', 'Home'])
  setCurrent(english)
  await vi.waitFor(() => expect(locales.at(-1)).toBe('en'))
})

it('keeps the texts on the screen until those of another language are here', async () => {
  vi.resetModules()
  const { loadTexts, setCurrent, startTexts, t } = await import('./translationsService')
  startTexts(loaders, 'it')
  await loadTexts()
  setCurrent(english)
  // The English start texts have no `home`, so the lookup goes on to the language still shown,
  // Italian.
  expect(t('home')).toBe('Inizio')
  await vi.waitFor(() => expect(t('home')).toBe('Home'))
})

it('brings the texts of the language that is chosen while another one loads', async () => {
  vi.resetModules()
  const { loadTexts, setCurrent, startTexts, t } = await import('./translationsService')
  const late = vi.fn(() => new Promise(resolve => setTimeout(resolve, 20)).then(loaders.en))
  startTexts({ ...loaders, en: late }, 'it')
  const loaded = loadTexts()
  setCurrent(english)
  // The first load finds that English was chosen meanwhile and loads again, so its promise
  // resolves only when the English texts are here.
  await loaded
  expect(t('home')).toBe('Home')
})
