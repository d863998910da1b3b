/*
 * Checks the browser name and phone system read from sample user agents, running each row through
 * both functions of browserFacts.ts. Several samples also name other browsers or systems, so the
 * order of the checks in those functions matters.
 */
import { expect, it } from 'vitest'
import { getBrowserVersion, getMobileOperatingSystem } from './browserFacts'

const windows = 'Mozilla/5.0 (Windows NT 10.0; Win64; x64)'
const blink = 'AppleWebKit/537.36 (KHTML, like Gecko)'

// Each row has the expected browser, the expected phone system and the user agent. For Edge 18,
// the first match is Chrome 64, which `Edge/18` then replaces; for Safari 13, `Version/13`
// replaces the 605 found after `Safari/`. Wget matches nothing, so its row expects the navigator's
// own values.
it.each([
  ['Chrome 85', undefined, `${windows} ${blink} Chrome/85.0.4183.121 Safari/537.36`],
  ['Opera 72', undefined, `${windows} ${blink} Chrome/86.0.4240.183 Safari/537.36 OPR/72.0.3815.186`],
  ['Edge 18', undefined, `${windows} ${blink} Chrome/64.0.3282.140 Safari/537.36 Edge/18.17763`],
  ['Firefox 80', undefined, 'Mozilla/5.0 (Windows NT 10.0; Win64; x64; rv:80.0) Gecko/20100101 Firefox/80.0'],
  [
    'Safari 13',
    undefined,
    'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_6) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/13.1.2 Safari/605.1.15',
  ],
  ['IE 11', undefined, 'Mozilla/5.0 (Windows NT 10.0; WOW64; Trident/7.0; rv:11.0) like Gecko'],
  ['MSIE 10', undefined, 'Mozilla/5.0 (compatible; MSIE 10.0; Windows NT 6.2; Trident/6.0)'],
  ['Chrome 126', 'ANDROID', `Mozilla/5.0 (Linux; Android 10; K) ${blink} Chrome/126.0.0.0 Mobile Safari/537.36`],
  [
    'Safari 17',
    'IOS',
    'Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.5 Mobile/15E148 Safari/604.1',
  ],
  [
    'Edge 15',
    'WINDOWS PHONE',
    `Mozilla/5.0 (Windows Phone 10.0; Android 6.0.1; Microsoft; Lumia 950) ${blink} Chrome/52.0.2743.116 Mobile Safari/537.36 Edge/15.15063`,
  ],
  [`${navigator.appName} ${navigator.appVersion} -?`, undefined, 'Wget'],
])('%s, phone system %s', (browser, system, userAgent) => {
  expect(getBrowserVersion(userAgent)).toBe(browser)
  expect(getMobileOperatingSystem(userAgent)).toBe(system)
})
