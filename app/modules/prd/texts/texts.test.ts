import { expect, it } from 'vitest'
import { fill } from '@/core/texts/translationsService'
import en from './en'
import italian from './it'

it('has all texts in both languages, with the same placeholders', () => {
  const placesOf = (text: string) => text.match(/{{\w+}}/g) ?? []
  for (const [key, text] of Object.entries(en)) {
    const other = italian[key as keyof typeof en]
    expect(text && other, key).toBeTruthy()
    expect(placesOf(other), key).toEqual(placesOf(text))
  }
  expect(fill(en.other_activities, { num: 3 })).toBe('There are 3 other activities')
})
