import { mount } from '@vue/test-utils'
import { Lang, Quasar } from 'quasar'
import italian from 'quasar/lang/it'
import { nextTick } from 'vue'
import { expect, it } from 'vitest'
import DayCalendar from './DayCalendar.vue'

it('selects the clicked day, and none when only the language changes', async () => {
  const calendar = mount(DayCalendar, { props: { day: new Date(2026, 4, 12) }, global: { plugins: [Quasar] } })
  Lang.set(italian as Parameters<typeof Lang.set>[0])
  await nextTick()
  expect(calendar.text()).toContain('Maggio')
  expect(calendar.emitted('pick')).toBeUndefined()

  await calendar
    .findAll('.q-date__calendar-days button')
    .find(button => button.text() === '7')!
    .trigger('click')
  expect(calendar.emitted('pick')).toEqual([[new Date(2026, 4, 7)]])
})
