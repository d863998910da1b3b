/*
 * Creates one thing of many kinds through its dialog and checks that it is stored once, even if
 * the answer to the first save gets lost and the user saves again. `tables` describes the dialogs
 * as data, grouped by the user who signs in, and the loop at the end turns each group into a test
 * with one step per dialog. A step opens the dialog, fills it, counts the records, saves with the
 * answers cut off, saves again with them restored, and counts once more. The steps of a group
 * share one page and one set of records, so each takes its own count. A separate test covers a
 * form that is closed before the answer is lost.
 */
import type { Locator } from '@playwright/test'
import type { Platform } from '../platform/server.ts'
import { choose, expect, loseAnswers, people, test } from './support.ts'

/**
 * Taken from the server's own type, so the tables below no longer compile when a collection is
 * renamed there.
 */
type Records = Platform['records']

/** Something new that is written in a dialog. */
interface Creation {
  /**
   * The part of the address behind the "#". It is a function where the path contains an id or
   * where a record has to be prepared first, and it is called just before the page is opened.
   */
  at: string | ((records: Records) => string)
  /** The buttons that open the dialog. */
  by: (string | RegExp)[]
  /**
   * Finds the dialog by its name and also names the step in the report.
   */
  title: string
  /** What is typed into which field, or done else. */
  fill: Record<string, string> | ((dialog: Locator) => Promise<unknown>)
  /** The button that saves it, if it isn't "Save". */
  save?: string
  /** Where it is sent to. */
  to: string
  /**
   * The records that are counted before and after, which must be exactly one more in the end.
   * Called anew for each count, so it has to read the records afresh and not keep an earlier
   * result.
   */
  among: (records: Records) => Iterable<unknown>
  /** The dialog is there for more of them. */
  stays?: boolean
  /** The dialog that follows. */
  next?: string
  /** Its page is opened in the end. */
  opens?: boolean
}

/**
 * For fields that open a list on a click. The options are looked up on the whole page, because
 * they needn't lie inside the field or its dialog.
 */
const chooseFrom = async (field: Locator, option: string) => {
  await field.click()
  await field.page().getByRole('option', { name: option }).click()
}

/**
 * Files are made in memory, so the tests need none on disk.
 */
const file = { name: 'plan.txt', mimeType: 'text/plain', buffer: Buffer.from('N10 G54') }
const drawing = Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="800" height="400" />')
/**
 * The name must exist among the rows: the `!` only quiets the compiler, and a missing one fails at
 * the next access.
 */
const named = <R extends { name: string | null }>(rows: Iterable<R>, name: string) => [...rows].find(row => row.name === name)!

/**
 * Serves both as the whole entry of a new version and as the last part of a new document. It
 * returns only when the file's name is shown, so saving doesn't start before the form has taken
 * the file.
 */
async function fillVersion(dialog: Locator) {
  await dialog.getByLabel('Version name *').fill('2031')
  await dialog.getByRole('button', { name: 'Add file' }).click()
  await dialog.locator('input[type=file]').setInputFiles(file)
  await expect(dialog.getByText(file.name)).toBeVisible()
}

/**
 * Each key ends up in the title of a test, and `as` is the user for all its steps. The order
 * within a group counts, since later steps see what earlier ones have stored.
 */
const tables: Record<string, { as: string; creations: Creation[] }> = {
  'people and companies': {
    as: people.admin,
    creations: [
      {
        at: '/contacts',
        by: ['Add'],
        title: 'New contact',
        fill: { 'Name *': 'Ada', 'Surname *': 'Zanon ' },
        to: 'contacts',
        among: ({ contacts }) => contacts,
      },
      {
        // The id is looked up by name, so the table doesn't depend on how the records are
        // numbered.
        at: ({ contacts }) => `/contacts/${named(contacts, 'Adele').id}`,
        by: ['Add: Address'],
        title: 'New address',
        fill: { 'Address *': 'Via Lunga 3', 'Zip code *': '36100' },
        to: 'points',
        among: ({ points }) => points,
      },
      {
        at: '/customers',
        by: ['Add'],
        title: 'New customer',
        fill: { 'Name *': 'Cartiera' },
        to: 'groups',
        // Customers are stored among the groups, and the request goes there too, though the page
        // has another name.
        among: ({ groups }) => groups,
      },
      {
        at: '/users',
        by: ['Add'],
        title: 'New user',
        async fill(dialog) {
          for (const [label, text] of Object.entries({ 'Name *': 'Pia', 'Surname *': 'Zoni', 'Email *': 'pia.zoni@valdorsa.example' }))
            await dialog.getByLabel(label, { exact: true }).fill(text)
          // Language and roles are chosen from lists, so they can't be filled as text like the
          // three fields above.
          await chooseFrom(dialog.getByLabel('Language *'), 'Italiano')
          await chooseFrom(dialog.getByLabel('Roles *'), 'Maintenance assistant')
          // Puts the list of roles away, so that it doesn't cover the button that is clicked next.
          await dialog.page().keyboard.press('Escape')
          await dialog.getByRole('button', { name: 'Generate password' }).click()
        },
        to: 'users',
        among: ({ users }) => users,
        next: 'Associate items to user',
      },
    ],
  },
  'items and documents': {
    as: people.admin,
    creations: [
      {
        at: '/items',
        by: ['Actions: Casteldoro depot', 'Clone branch'],
        title: 'Clone branch',
        fill: {},
        to: 'clone',
        // A clone bears the name of its original, so both are counted here. Items that are cloned
        // from beneath the branch have other names and don't disturb the count.
        among: ({ items }) => items.where(({ name }) => name === 'Casteldoro depot'),
      },
      {
        at: '/sku',
        by: ['Add'],
        title: 'New sku',
        async fill(dialog) {
          await dialog.getByLabel('Code *').fill('P99')
          await choose(dialog.getByLabel('Family'), 'Odds')
        },
        to: 'sku',
        among: ({ skus }) => skus,
        next: 'Associate lines',
        opens: true,
      },
      {
        at: '/dctx/admin/documents',
        by: ['New document'],
        title: 'New document',
        async fill(dialog) {
          // The field "English *" exists only after this language has been added.
          await dialog.getByRole('button', { name: 'Add language' }).click()
          await dialog.page().getByRole('menuitem', { name: 'English' }).click()
          await dialog.getByLabel('English *').fill('Plan')
          await choose(dialog.getByLabel('Items *'), 'Lathe TR-42')
          await choose(dialog.getByLabel('Tags'), 'Foundations')
          // Closes the list of tags before the click on "Add version".
          await dialog.page().keyboard.press('Escape')
          await dialog.getByRole('button', { name: 'Add version' }).click()
          await fillVersion(dialog)
        },
        to: 'documents',
        among: ({ documents }) => documents,
        opens: true,
      },
      {
        at: '/dctx/admin/documents/53002?tab=VERSIONS',
        by: ['Add version'],
        title: 'Add version',
        fill: fillVersion,
        to: 'versions',
        // Only the versions of this one document count, not those that come with other documents.
        among: ({ documents }) => documents.get(53_002).versionIds,
      },
      {
        at: '/items',
        by: ['Add'],
        title: 'New item',
        async fill(dialog) {
          await dialog.getByLabel('Name *').fill('Annex')
          await chooseFrom(dialog.getByLabel('Type *'), 'Generic')
        },
        to: 'items',
        among: ({ items }) => items,
        next: 'Associate users to item',
        opens: true,
      },
    ],
  },
  'work and goods': {
    as: people.admin,
    creations: [
      {
        at: '/mnt/admin/planning',
        by: ['New activity'],
        title: 'New maintenance activity',
        // The day is picked in a calendar and the times are typed. The button is found by a label
        // that begins with "15 ", and if several match, the last one is taken.
        async fill(dialog) {
          await dialog.getByLabel('Title *').fill('Check the belt')
          await choose(dialog.getByLabel('Item *'), 'Test bench A')
          await choose(dialog.getByLabel('Category *'), 'Wear')
          await chooseFrom(dialog.getByLabel('Priority *'), 'High')
          await dialog.getByLabel('Since *').click()
          await dialog.page().getByRole('button', { name: /^15 / }).last().click()
          await dialog.getByLabel('Since: Time').fill('9:00')
          await dialog.getByLabel('Until: Time').fill('11:30')
          // Going to the next field ends the entry in the one before. There is none after this, so
          // the focus is taken away by hand before the dialog is saved.
          await dialog.getByLabel('Until: Time').blur()
        },
        to: 'activities',
        among: ({ activities }) => activities,
      },
      {
        at: '/rct/admin/applets',
        by: ['New applet'],
        title: 'New applet',
        // A form in five steps, with `goOn` between them: name, sensor, condition, action and the
        // details of the request. Fields of a later step can't be filled before the form has got
        // there.
        async fill(dialog) {
          const goOn = () => dialog.getByRole('button', { name: 'Next' }).click()
          await dialog.getByLabel('Name').fill('Voltage too high')
          await goOn()
          await choose(dialog.getByLabel('Item'), 'Transformer room')
          await dialog.getByRole('checkbox', { name: 'NUM - Voltage' }).click()
          await goOn()
          await dialog.getByRole('radio', { name: /Rises above/ }).check()
          await dialog.getByRole('textbox', { name: 'Threshold' }).fill('410')
          await goOn()
          await dialog.getByRole('radio', { name: /Request opening/ }).check()
          await goOn()
          await choose(dialog.getByLabel('Category'), 'Electrical fault')
        },
        to: 'applets',
        among: ({ applets }) => applets,
        opens: true,
      },
      {
        at: '/tel/admin/maps',
        by: ['New map'],
        title: 'New map',
        async fill(dialog) {
          await dialog.getByLabel('Name *').fill('Oven room')
          await dialog.locator('input[type=file]').first().setInputFiles({ name: 'room.svg', mimeType: 'image/svg+xml', buffer: drawing })
          // The drawing has to be on the map before something is placed on it.
          await expect(dialog.locator('.leaflet-image-layer')).toBeVisible()
          await choose(dialog.getByRole('combobox', { name: 'Item' }), 'Oven')
          await dialog.getByRole('button', { name: 'Gas flow' }).click()
        },
        to: 'telemetryMaps',
        among: ({ telMaps }) => telMaps,
        opens: true,
      },
      {
        // Besides giving the path, it prepares a record: the newest movement gets the code "T 7",
        // so the button for its actions can be found by that name. With timestamps 5, 9 and 7, the
        // one with 9 is taken. The spread makes a new array, so sorting leaves the records in
        // their order. The page is opened afterwards and therefore shows the new code.
        at({ movements }) {
          const [newest] = [...movements].sort((one, other) => other.movementTimestamp - one.movementTimestamp)
          newest!.code = 'T 7'
          return '/wrh/admin/movements'
        },
        by: [/^Actions: T 7/, 'Generate transport document'],
        title: 'Generate transport document',
        async fill(dialog) {
          await dialog.getByLabel('Reason for transport *').fill('Works transfer')
          await dialog.getByLabel('Place of destination *').fill('Hall 3')
          await dialog.getByRole('radio', { name: 'Sender' }).click()
        },
        to: 'deliveryNotes',
        among: ({ deliveryNotes }) => deliveryNotes,
      },
      {
        at: '/settings',
        by: ['Edit: Warehouse'],
        title: 'Edit settings',
        async fill(dialog) {
          await dialog.getByRole('button', { name: 'Add' }).click()
          // The added entry is the last text field, and its text becomes part of its button's
          // name. "Save: Tools" thus saves this entry and no other.
          await dialog.getByRole('textbox').last().fill('Tools')
        },
        save: 'Save: Tools',
        to: 'warehouseTypes',
        // The dialog stays open for further entries, so success shows by the alert going away.
        among: ({ warehouseTypes }) => warehouseTypes,
        stays: true,
      },
    ],
  },
  'requests for assistance': {
    as: people.maintenanceOperator,
    creations: [
      {
        at: '/mnt/operator/requests',
        by: ['Request for assistance'],
        title: 'New request for assistance',
        async fill(dialog) {
          await dialog.getByLabel('Title *').fill('Belt is torn')
          await choose(dialog.getByLabel('Item *'), 'Test bench A')
          await choose(dialog.getByLabel('Category *'), 'Torn part')
          await chooseFrom(dialog.getByLabel('Priority *'), 'High')
        },
        to: 'requests',
        among: ({ requests }) => requests,
        opens: true,
      },
    ],
  },
  'what production follows': {
    as: people.productionManager,
    creations: [
      {
        at: '/prd/manager/templates',
        by: ['New template'],
        title: 'New template',
        async fill(dialog) {
          await dialog.getByLabel('Name *').fill('Gate valve')
          await choose(dialog.getByLabel('Business unit - Line *'), 'Valve assembly')
        },
        save: 'Save as draft',
        to: 'draft',
        // The request goes to "draft", but a draft is stored among the templates like any other.
        among: ({ templates }) => templates,
        opens: true,
      },
      {
        // Opened at the template itself, since the new stage becomes part of it and is counted
        // there.
        at: ({ templates }) => `/prd/manager/templates/${named(templates, 'Impeller 40 mm').id}`,
        by: ['Add stage'],
        title: 'New stage',
        async fill(dialog) {
          await dialog.getByLabel('Name *').fill('Washing')
          await choose(dialog.getByLabel('Category *'), 'Cleaning')
          await dialog.getByRole('radio', { name: 'Pieces production' }).check()
        },
        to: 'stages',
        among: ({ templates }) => named(templates, 'Impeller 40 mm').stages,
      },
      {
        // Looks for a production that is still running, that is, one without an end time, as an
        // ended one of the same name may exist. The page is that of its line.
        at: ({ productions }) =>
          `/prd/manager/lines/${productions.first(({ name, endTime }) => name === 'Shaft 25 mm' && !endTime)!.lineId}`,
        by: [/^Add note/],
        title: 'Add note',
        fill: { 'Notes *': 'Tool changed' },
        to: 'notes',
        // A note can hang on a production or on one of its stages, so all of them are put into one
        // list. A production with two notes of its own and stages with one and none yields three.
        among: ({ productions }) =>
          [...productions].flatMap(({ noteList, stages }) => [noteList, ...stages.map(stage => stage.noteList)].flat()),
      },
      {
        at: '/prc/manager/templates',
        by: ['New template'],
        title: 'Create order template',
        async fill(dialog) {
          await dialog.getByLabel('Name *').fill('Gate valve with drive')
          await choose(dialog.getByLabel('Business unit *'), 'Assembly')
        },
        save: 'Save as draft',
        to: 'draft',
        among: ({ orderTemplates }) => orderTemplates,
        opens: true,
      },
      {
        at: '/prc/manager/orders',
        by: ['Run Order'],
        title: 'Start new order',
        async fill(dialog) {
          // The template is picked first, and the order's name, SKU and quantity are filled in
          // after that.
          await dialog.getByRole('button', { name: 'Process pump with motor' }).click()
          await dialog.getByLabel('Name *').fill('Pumps for the fair')
          // The exact label keeps out longer ones that merely contain "Sku".
          await choose(dialog.getByLabel('Sku', { exact: true }), 'P20-STD')
          await dialog.getByRole('textbox', { name: 'Customer order' }).fill('AB-17')
          await dialog.getByLabel('Quantity *').fill('3')
        },
        to: 'productionOrders',
        among: ({ orders }) => orders,
        opens: true,
      },
    ],
  },
  'groups and their devices': {
    as: people.superAdmin,
    creations: [
      {
        at: '/super/groups',
        by: ['Add'],
        title: 'New group',
        fill: { 'Name *': 'Officine Altopasso', 'Vat number *': '09900990018' },
        to: 'groups',
        // The same collection that new customers go to in the first group, here reached by another
        // role and with a VAT number.
        among: ({ groups }) => groups,
      },
      {
        at: '/super/beacons',
        by: ['Add'],
        title: 'New beacon',
        fill: { 'Name *': 'Gate 7', 'Major *': '4', 'Minor *': '2', 'UUID *': '6a1f0c52' },
        to: 'proximityBeacons',
        among: ({ beacons }) => beacons,
      },
      {
        at: '/super/sensorHubs',
        by: ['Add'],
        title: 'New hub',
        fill: { 'Serial *': 'HB-7', 'Version *': '2' },
        to: 'hubs',
        among: ({ hubs }) => hubs,
      },
    ],
  },
}

test('who closes a form before its answer is lost is told to check first', async ({ page, platform, signIn }) => {
  await signIn(people.admin, '/contacts')
  await page.getByRole('button', { name: 'Add' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Name *', { exact: true }).fill('Ada')
  await dialog.getByLabel('Surname *').fill('Zanon')
  // Two seconds leave time to close the form while the request is still on its way. Only then does
  // its answer get lost.
  platform.next('POST', 'contacts', { delay: 2000 })
  // What this returns isn't kept, because the answers stay lost to the end of the test.
  await loseAnswers(page, 'contacts')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await dialog.getByRole('button', { name: 'Close' }).click()
  await expect(page.locator('.toast')).toContainText('this may have been saved. Check before you try again.')
})

// One test per group, which signs in once and then goes through its dialogs in turn.
for (const [subject, { as, creations }] of Object.entries(tables)) {
  test(`what is new is stored once, though its answer and the look-up are lost: ${subject}`, async ({ page, platform, signIn }) => {
    const { address, records } = platform
    await signIn(as)
    // `save` falls back to "Save", while the other options are simply left undefined.
    for (const { at, by, title, fill, save = 'Save', to, among, stays, next, opens } of creations) {
      await test.step(title, async () => {
        // Kept in a variable, because `at` may change records and must run only once, and because
        // the last check compares the address with it.
        const start = `${address}/vorkanta-app/#${typeof at === 'string' ? at : at(records)}`
        await page.goto(start)
        // The first name is a button on the page, and those after it are entries of the menu it
        // opens: "Actions: Casteldoro depot" is clicked as a button, then "Clone branch" as a menu
        // item.
        for (const name of by)
          await page
            .getByRole(name === by[0] ? 'button' : 'menuitem', { name, exact: true })
            .first()
            .click()
        const dialog = page.getByRole('dialog', { name: title })
        if (typeof fill === 'function') await fill(dialog)
        else for (const [label, text] of Object.entries(fill)) await dialog.getByLabel(label, { exact: true }).fill(text)
        // Counted after the dialog is filled and before anything is saved, so only what saving
        // adds makes a difference.
        const count = [...among(records)].length

        // A list comes in parts, also when it is asked for without a page.
        platform.sendAtMost(1)
        // Answers are cut off only now, because opening and filling the dialog needs them. The
        // request still reaches the server, so the record may be stored while the form can't know
        // it.
        const answerAgain = await loseAnswers(page, to)
        await dialog.getByRole('button', { name: save, exact: true }).last().click()
        await expect(dialog.getByRole('alert')).toContainText('Try again: nothing is saved twice')
        // From here on the form can find out whether its first try was stored. The second click
        // must then finish that try and not create another record.
        await answerAgain()
        await dialog.getByRole('button', { name: save, exact: true }).last().click()
        // A dialog that stays can't show success by closing, so its alert has to vanish instead.
        await expect(stays ? dialog.getByRole('alert') : dialog).toBeHidden()
        // The limit holds for the whole server, so it is lifted before the next dialog or page
        // loads its lists.
        platform.sendAtMost(Infinity)
        // The dialog that follows is closed without an entry, as it would otherwise lie over the
        // page in the next step.
        if (next) await page.getByRole('dialog', { name: next }).getByRole('button', { name: 'Close' }).last().click()
        if (opens) await expect(page).not.toHaveURL(start)
        // Twelve records must become thirteen: still twelve would mean that nothing was stored,
        // and fourteen that both clicks were.
        expect([...among(records)]).toHaveLength(count + 1)
      })
    }
  })
}
