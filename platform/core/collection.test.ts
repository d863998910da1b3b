// @vitest-environment node
import { expect, it } from 'vitest'
import { pageOf } from './collection.ts'
import { fieldsOf } from './fields.ts'

const towns = ['Bari', 'Àosta', 'Cuneo', 'Bologna', 'Enna', 'Biella'].map((name, index) => ({
  name,
  region: index % 3,
  big: name.length > 4,
}))

const ask = (query: object) => {
  const { results, paginationInfo } = pageOf(
    towns,
    fieldsOf(query),
    {
      search: town => [town.name],
      filters: { region: town => town.region, big: town => town.big, letter: town => [...town.name] },
      sort: town => town.name,
    },
    town => town.name,
  )
  return [results.join(' '), ...Object.values(paginationInfo)]
}

it.each([
  ['everything without paging', {}, ['Àosta Bari Biella Bologna Cuneo Enna', 6, 1, 1, 6]],
  ['a page after filtering and sorting', { search: 'b', pag: '2', lim: '2' }, ['Bologna', 3, 2, 3, 3]],
  ['letters with and without accents', { search: 'AO' }, ['Àosta', 1, 1, 1, 1]],
  ['repeated keys as one of them', { region: ['0', '1'] }, ['Àosta Bari Bologna Enna', 4, 1, 1, 4]],
  ['records of which one value fits', { letter: ['r', 'u'] }, ['Bari Cuneo', 2, 1, 1, 2]],
  ['all keys together', { region: ['0', '1'], big: 'false', search: 'a' }, ['Bari Enna', 2, 1, 1, 2]],
  ['empty texts as no filter', { region: '', search: '', big: [] }, ['Àosta Bari Biella Bologna Cuneo Enna', 6, 1, 1, 6]],
  ['a page after the last', { pag: '9', lim: '4' }, ['', 6, 2, 0, 0]],
  ['nothing found', { search: 'x', pag: '1', lim: '4' }, ['', 0, 0, 0, 0]],
])('lists %s', (_, query, expected) => {
  expect(ask(query)).toEqual(expected)
})
