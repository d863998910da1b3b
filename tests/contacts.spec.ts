/*
 * Writes, searches, filters, edits and deletes contacts through their pages, and checks what
 * happens when the server refuses an answer or fails. The steps find their controls by role and
 * label, while `platform` stands for the server: its recorded requests show what the page asked
 * for, and its next answer can be set in advance. The expectations lean on the records the server
 * starts with, such as 36 contacts and the ids 60001 and 60002, so a change to those records has
 * to be followed here.
 */
import type { Page } from '@playwright/test'
import { expect, people, test } from './support.ts'

/**
 * The text may stand anywhere in the list item, and upper and lower case count as the same.
 */
const row = (page: Page, name: string) => page.getByRole('listitem').filter({ hasText: name })

test('a contact is written with its e-mails, phones and addresses, found again and deleted', async ({ page, signIn }) => {
  await signIn(people.admin, '/contacts')
  await page.getByRole('button', { name: 'Add' }).click()

  const editor = page.getByRole('dialog', { name: 'New contact' })
  const save = editor.getByRole('button', { name: 'Save' })
  await editor.getByRole('radio', { name: 'Company' }).click()
  await editor.getByLabel('Company name *').fill('Torrefazione Belvento')
  await editor.getByRole('checkbox', { name: 'Supplier' }).click()

  const emails = editor.getByRole('region', { name: 'Email' })
  await emails.getByRole('button', { name: 'Add' }).click()
  // An address without a domain ending is not accepted. The message shows once the focus has moved
  // on to the type, and Save stays disabled until the address is completed below.
  await emails.getByLabel('Address *').fill('info@belvento')
  await emails.getByLabel('Type *').click()
  await page.getByRole('option', { name: 'Work' }).click()
  await expect(emails.getByText('Invalid email')).toBeVisible()
  await expect(save).toBeDisabled()
  await emails.getByLabel('Address *').fill('info@belvento.example')

  const phones = editor.getByRole('region', { name: 'Phone' })
  for (const number of ['+39 300 000 7001', '+39 300 000 7002']) {
    await phones.getByRole('button', { name: 'Add' }).click()
    // Each Add puts another row at the end, so `last()` is the one just added. Without it, the
    // second round would match two fields and fail.
    await phones.getByLabel('Number *').last().fill(number)
    await phones.getByLabel('Type *').last().click()
    await page.getByRole('option', { name: 'Mobile' }).click()
  }
  // The second number, ending in 7002, becomes the preferred one. The list further down must show
  // that number and not 7001, which was entered first.
  await phones.getByRole('button', { name: 'Preferred' }).last().click()
  await save.click()

  await expect(page.getByRole('heading', { name: 'Torrefazione Belvento' })).toBeVisible()
  await page.getByRole('main').getByRole('button', { name: 'Add' }).click()
  const address = page.getByRole('dialog', { name: 'New address' })
  await address.getByLabel('Address *').fill('Via dei Tostatori 4')
  await address.getByLabel('Zip code *').fill('36030')
  await address.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('Via dei Tostatori 4')).toBeVisible()

  await page.goBack()
  await page.getByRole('tab', { name: 'Suppliers' }).click()
  await page.getByLabel('Search contact...').fill('belvento')
  await page.keyboard.press('Enter')
  const found = row(page, 'Torrefazione Belvento')
  await expect(found).toContainText('+39 300 000 7002')
  await expect(found).not.toContainText('+39 300 000 7001')

  await found.getByRole('button', { name: 'Actions' }).click()
  await page.getByText('Delete contact').click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  // The Suppliers tab and the search for "belvento" still apply after the deletion, and nothing
  // else matches them, so the list is empty.
  await expect(page.getByText('No element')).toBeVisible()
})

test('the tab, the search and the open filter go into one request, and are there again later', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/contacts')
  // Takes the newest request whose path ends in /contacts, which leaves out those for a single
  // contact, such as contacts/60001. It is undefined as long as there is none.
  const lastQuery = () => platform.requests.findLast(({ path }) => path.endsWith('/contacts'))?.query

  await page.getByRole('button', { name: 'Next page' }).first().click()
  await expect(page.getByText('11 - 20 of 36')).toBeVisible()
  // With ten to a page, the second page shows 11 to 20. Reload leads back to the first page
  // instead of fetching the second one again.
  await page.getByRole('button', { name: 'Reload' }).click()
  await expect(page.getByText('1 - 10 of 36')).toBeVisible()

  await page.getByRole('tab', { name: 'Customers' }).click()
  await expect.poll(lastQuery).toEqual({ customer: 'true', pag: '1', lim: '10' })
  await page.getByRole('tab', { name: 'Suppliers' }).click()
  // The whole query is compared, so a `customer` left over from the tab before would fail here.
  await expect.poll(lastQuery).toEqual({ supplier: 'true', pag: '1', lim: '10' })

  await page.getByRole('button', { name: 'Filter' }).click()
  await page.getByLabel('Vat number').fill('0990')
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Filter' }).click()
  // Closing the filter with Escape keeps what was typed in it.
  await expect(page.getByLabel('Vat number')).toHaveValue('0990')
  await page.getByLabel('Email').fill('info@')
  await page.getByLabel('Search contact...').click()
  // Typed at the keyboard and not with `fill`, so the letters go wherever the focus is. They reach
  // the search only if the click really took the focus out of the filter.
  await page.keyboard.type('va')
  await page.keyboard.press('Enter')
  // The unfinished "info@" is not part of the request, while the tab, the VAT number and the
  // search go out together.
  const query = { supplier: 'true', vat_number: '0990', search: 'va', pag: '1', lim: '10' }
  await expect.poll(lastQuery).toEqual(query)

  await page.reload()
  await expect(page.getByRole('tab', { name: 'Suppliers' })).toHaveAttribute('aria-selected', 'true')
  await expect(page.getByText('Active filter')).toBeVisible()
  // A reload that had forgotten one of the conditions would have sent a shorter query, and that
  // would now be the newest.
  expect(lastQuery()).toEqual(query)
})

test('a sub-contact is a person with addresses, edited and deleted beneath its contact', async ({ page, signIn }) => {
  await signIn(people.admin, '/contacts/60001/subcontact/60002')
  await page.getByRole('main').getByRole('button', { name: 'Add' }).click()
  const address = page.getByRole('dialog', { name: 'New address' })
  await address.getByLabel('Address *').fill('Via Colli 1')
  await address.getByLabel('Zip code *').fill('36010')
  await address.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('Via Colli 1')).toBeVisible()
  await page.getByRole('button', { name: 'Actions' }).last().click()
  // A list of texts demands exactly these entries, so a second one, such as for deleting, would
  // fail here.
  await expect(page.getByRole('menuitem')).toHaveText(['Edit address'])
  await page.keyboard.press('Escape')

  await page.getByRole('button', { name: 'Actions' }).first().click()
  await page.getByText('Edit contact').click()
  const editor = page.getByRole('dialog', { name: 'Edit subcontact' })
  await editor.getByLabel('Surname *').fill('Belriso')
  // A sub-contact is a person in any case, so there is no choice between person and company, nor
  // between customer and supplier.
  await expect(editor.getByRole('radio')).toHaveCount(0)
  await expect(editor.getByRole('checkbox', { name: /Customer|Supplier/ })).toHaveCount(0)
  await editor.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByRole('heading', { name: 'Belriso' })).toBeVisible()

  await page.getByRole('button', { name: 'Actions' }).first().click()
  await page.getByText('Delete contact').click()
  await expect(page.getByRole('dialog')).toContainText('delete subcontact?')
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(page).toHaveURL(/#\/home$/)
})

test('the keyboard goes round in a dialog to its first choice', async ({ page, signIn }) => {
  await signIn(people.admin, '/contacts')
  await page.getByRole('button', { name: 'Add' }).click()
  const editor = page.getByRole('dialog', { name: 'New contact' })
  // The focus starts in the name field, although the choice of Person comes before it in the tab
  // order. The way round must end at that choice, not here.
  await expect(editor.getByLabel('Name *', { exact: true })).toBeFocused()
  await editor.getByRole('button', { name: 'Close' }).focus()
  // Between the last control and the first one, the browser has the focus itself.
  await page.keyboard.press('Tab')
  await page.keyboard.press('Tab')
  await expect(editor.getByRole('radio', { name: 'Person' })).toBeFocused()
})

test('a refused contact stays as it was typed, and a lost one can be asked for again', async ({ page, platform, signIn }) => {
  await signIn(people.warehouseManager, '/contacts')
  // This role gets no actions in the list, yet it can edit on the contact's own page further down.
  await expect(page.getByRole('button', { name: 'Actions' })).toHaveCount(0)
  // Holds for one answer only: the page fails to load, and Reload then gets the contact.
  platform.next('GET', 'contacts/60001', { status: 500 })
  await page.getByRole('link', { name: 'Acciai Montorfano', exact: true }).click()
  await page.getByRole('main').getByRole('button', { name: 'Reload' }).click()

  await page.getByRole('button', { name: 'Actions' }).first().click()
  await page.getByText('Edit contact').click()
  await page.getByLabel('Vat number').fill('123')
  platform.next('PUT', 'contacts/60001', {
    status: 400,
    body: { code: 50, message: 'Some data is not valid.', violationReport: { vat_number: ['Wrong check digit'] } },
  })
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByRole('dialog').getByRole('alert')).toContainText('Wrong check digit')
  await expect(page.getByLabel('Vat number')).toHaveValue('123')
  // The refusal was for one request, so the same value goes through at the second try.
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page.getByText('123', { exact: true })).toBeVisible()
})

test('deleting a contact whose page was opened directly leads to the list', async ({ context, platform, signIn }) => {
  await signIn(people.admin)
  // A new tab shares the sign-in through the context but has no earlier page to go back to. After
  // the deletion the app has to find the way to the list by itself, which then counts 35 instead
  // of 36.
  const page = await context.newPage()
  await page.goto(`${platform.address}/vorkanta-app/#/contacts/60001`)
  await page.getByRole('button', { name: 'Actions' }).first().click()
  await page.getByText('Delete contact').click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('1 - 10 of 35')).toBeVisible()
})
