import { expect, test } from 'vitest'
import { webAddress } from './webAddress'

test.each([
  ['maker.example/lathe 40', 'http://maker.example/lathe%2040'],
  ['https://maker.example/?q=a&b=ò#top', 'https://maker.example/?q=a&b=%C3%B2#top'],
  ['HTTP://maker.example', 'HTTP://maker.example'],
  ['maker.example/a%20b', 'http://maker.example/a%20b'],
  ['maker.example/100%', 'http://maker.example/100%25'],
  [' https://maker.example ', 'https://maker.example'],
  ['httpd.example', 'http://httpd.example'],
  ['javascript:alert(1)', 'http://javascript:alert(1)'],
])('%s opens as %s', (text, address) => {
  expect(webAddress(text)).toBe(address)
})
