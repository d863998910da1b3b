/*
 * Tests the rules for a stage while it is edited in a template: when it is complete, which fields
 * survive a change of type, and how stages are numbered. `whole` and `named` build a complete
 * stage and property, and each case changes just what it is about. `changeType` alters the stage
 * it gets, so expected values are built anew with `whole`.
 */
import type { StageCategory, TemplateProperty, TemplateStage } from '../../templates/records'
import { expect, it } from 'vitest'
import { blankProperty } from '../properties/propertiesCache'
import { changeType, isStageComplete, newStage, withNumbers } from './stageDraft'

const category: StageCategory = { description: 'Production', color: '#00BCD4' }
/**
 * Complete by itself, so a case that turns out incomplete is so because of its `changes`.
 */
const whole = (changes: Partial<TemplateStage> = {}): TemplateStage => ({
  ...newStage(1),
  name: 'Turning',
  category,
  type: 'PIECES_PRODUCTION',
  ...changes,
})
const named = (changes: Partial<TemplateProperty> = {}): TemplateProperty => ({ ...blankProperty('Tool'), valueType: 'STRING', ...changes })

// Fields that the chosen type doesn't use are ignored: 101 percent is wrong for a stage that
// counts pieces, but not for a `TEMPORAL` one, and the same goes for control properties. Likewise
// an empty choice matters only for an `ENUM`. An array needs a dimension above 1. Speeds may have
// up to six decimals, pieces none.
it.each([
  ['a whole stage', {}, true],
  ['no name', { name: ' ' }, false],
  ['no category', { category: null }, false],
  ['no type', { type: null }, false],
  ['0 as a percentage', { acceptableProductionScrapsPercentage: 0 }, true],
  ['101 percent', { acceptableProductionScrapsPercentage: 101 }, false],
  ['101 percent of a stage that counts none', { type: 'TEMPORAL', acceptableProductionScrapsPercentage: 101 }, true],
  ['half a piece', { expectedPiecesNumber: 1.5 }, false],
  ['six decimals', { targetSpeed: 0.123456 }, true],
  ['seven decimals', { targetSpeed: 0.1234567 }, false],
  ['a speed below 0', { targetSpeed: -1 }, false],
  ['a whole property', { properties: [named()] }, true],
  ['a property without a name', { properties: [named({ name: '' })] }, false],
  ['a property without a type', { properties: [named({ valueType: null })] }, false],
  ['an empty value', { properties: [named({ valueType: 'ENUM', enumValues: [{ value: ' ' }] })] }, false],
  ['a choice among nothing', { properties: [named({ valueType: 'ENUM' })] }, true],
  ['a choice among nothing that has to be made', { properties: [named({ valueType: 'ENUM', required: true })] }, false],
  ['an empty value behind another type', { properties: [named({ enumValues: [{ value: '' }] })] }, true],
  ['several values, but how many', { ipcProperties: [named({ array: true })] }, false],
  ['one of several values', { ipcProperties: [named({ array: true, arrayDimension: 1 })] }, false],
  ['the controls of a stage that has none', { type: 'TEMPORAL', ipcProperties: [named({ array: true })] }, true],
] satisfies [string, Partial<TemplateStage>, boolean][])('tells whether a stage is complete: %s', (_, changes, isComplete) => {
  expect(isStageComplete(whole(changes))).toBe(isComplete)
})

it('accepts incomplete properties that belong to another template', () => {
  // The property lacks a type, which would normally make the stage incomplete. While template 4 is
  // edited it is accepted, since it belongs to template 5; in template 5 itself it has to be
  // complete.
  const foreign = named({ id: 7 as never, valueType: null, ownerTemplate: { id: 5 as never, name: 'Shaft' } })
  expect(isStageComplete(whole({ properties: [foreign] }), 4 as never)).toBe(true)
  expect(isStageComplete(whole({ properties: [foreign] }), 5 as never)).toBe(false)
})

it('removes fields that only the other type uses', () => {
  const stage = whole({
    expectedPiecesNumber: 5,
    targetSpeed: 2,
    ipcOccurrences: 1,
    acceptableProductionScrapsPercentage: 3,
    ipcProperties: [named()],
  })
  // Without the third argument, the percentage of scraps and the control properties stay, though a
  // `TEMPORAL` stage doesn't use them. Only piece count, speed and number of controls go.
  changeType(stage, 'TEMPORAL')
  stage.expectedDuration = 1000
  expect(stage).toEqual(
    whole({ type: 'TEMPORAL', expectedDuration: 1000, acceptableProductionScrapsPercentage: 3, ipcProperties: [named()] }),
  )
  // The way back doesn't restore anything: the duration is dropped, the number of controls starts
  // at 0, and the earlier 5 pieces and speed of 2 are gone.
  changeType(stage, 'PIECES_PRODUCTION')
  expect(stage).toEqual(whole({ ipcOccurrences: 0, acceptableProductionScrapsPercentage: 3, ipcProperties: [named()] }))
})

it('sets the fields of a new stage to 0, but keeps a stored stage without a duration', () => {
  const stage = newStage(1)
  changeType(stage, 'TEMPORAL_PIECES', true)
  expect(stage).toMatchObject({ expectedDuration: 0, ipcOccurrences: 0 })
  // An id marks the stage as stored. Its missing duration must stay missing, as a 0 would look
  // like a value somebody had entered.
  const stored = { ...newStage(1), id: 5 as never }
  changeType(stored, 'TEMPORAL')
  expect(stored).not.toHaveProperty('expectedDuration')
})

it('removes all fields for pieces if a stage can have both types, and none while it has no type', () => {
  const pieces = {
    expectedPiecesNumber: 5,
    targetSpeed: 2,
    ipcOccurrences: 1,
    acceptableProductionScrapsPercentage: 3,
    ipcProperties: [named()],
  }
  const stage = whole({ ...pieces, type: 'TEMPORAL_PIECES', expectedDuration: 1000 })
  // Having no type removes nothing, so a user who clears the choice keeps the values already
  // entered.
  changeType(stage, null, true)
  expect(stage).toMatchObject({ ...pieces, expectedDuration: 1000 })
  // With `true` as third argument the percentage and the control properties go too, unlike in the
  // test without it.
  changeType(stage, 'TEMPORAL', true)
  expect(stage).toEqual(whole({ type: 'TEMPORAL', expectedDuration: 1000 }))
})

it('numbers stages by their position', () => {
  // The old numbers 3, 1, 1 contain a duplicate and are out of order. The names show that the
  // stages keep their places and aren't sorted by those numbers.
  const stages = [3, 1, 1].map((sequenceOrderNumber, index) => whole({ name: `${index}`, sequenceOrderNumber }))
  expect(withNumbers({ stages }).stages.map(({ name, sequenceOrderNumber }) => [name, sequenceOrderNumber])).toEqual([
    ['0', 1],
    ['1', 2],
    ['2', 3],
  ])
})
