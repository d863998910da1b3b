import { expect, it } from 'vitest'
import { readQuery } from './query'

it.each([
  [
    '?Accept-Language=it&ClientID=2&ServerPath=https%3A%2F%2Fplatform.example.com&ApiVersion=v1',
    { 'Accept-Language': 'it', 'ClientID': '2', 'ServerPath': 'https://platform.example.com', 'ApiVersion': 'v1' },
  ],
  ['?Authorization=a%3Db%26c%25d+e', { Authorization: 'a=b&c%d+e' }],
  // Older versions of the program didn't encode the values.
  ['?Authorization=abc==&ClientID=1', { Authorization: 'abc==', ClientID: '1' }],
  ['?ClientID=1&ClientID=2', { ClientID: '1' }],
  ['?Authorization=50%', { Authorization: '50%' }],
])('reads %s', (search, values) => {
  expect(readQuery(search)).toEqual(values)
})
