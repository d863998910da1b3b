/*
 * Describes the sensors of each kind of machine as data from which values are computed later,
 * rather than holding values. Two builders, one for numbers and one for states, return functions
 * that wait for a start time; a table groups these by machine, and a lookup calls each with the
 * time at which the values begin. Apart from the table, a discontinued sensor can be built whose
 * span is fitted to an exact number of values.
 */
import type { Threshold, Value } from '../../app/modules/tel/records.ts'
import type { ValueSimulation, SensorPropertyRecord } from '../records.ts'

type Sensor = Omit<SensorPropertyRecord, 'id' | 'itemId'>
/**
 * Leaves the start time open, so that one entry, such as those of the spindle, can serve several
 * machines and kinds.
 */
type Make = (from: number) => Sensor

/** Average milliseconds between two values. */
const period = 1500

const colors = { cold: '#00afe3', right: '#0097A7', high: '#673AB7', over: '#EC407A' }

/** A numeric sensor: `rest` and `work` are its values with the machine off and warmed up; `high` and `over` are its thresholds. */
const level =
  (name: string, rest: number, work: number, noise: number, digits = 1, [high, over]: number[] = []): Make =>
  from => ({
    name,
    type: 'NUMERIC',
    simulation: { period, from, kind: { name: 'level', rest, work, noise, digits } },
    thresholds:
      high === undefined || over === undefined
        ? []
        : ([
            { description: 'Normal', min: null, max: high, color: colors.right },
            { description: 'To be watched', min: high, max: over, color: colors.high },
            { description: 'Too high', min: over, max: null, color: colors.over },
          ] satisfies Threshold[]),
  })
/**
 * The first value decides the type, so booleans and texts must not be mixed. A value is drawn anew
 * every `minutes`, and the first is favored: a draw below 0.6 picks it and the remaining 0.4 is
 * split evenly, so of four values it gets 0.6 + 0.4 / 4 = 70 % and the others 10 % each.
 */
const state =
  (name: string, minutes: number, ...values: Value[]): Make =>
  from => ({
    name,
    type: typeof values[0] === 'boolean' ? 'BOOLEAN' : 'STRING',
    thresholds: [],
    simulation: { period, from, kind: { name: 'state', values, minutes } },
  })

/**
 * In a fault a warm spindle reaches about 22 + 39 * 1.35 = 74.7 before noise, just over its upper
 * threshold of 74. simulateOverheating finds the temperature by its name.
 */
const spindle = [
  level('Spindle temperature', 22, 61, 1.2, 2, [66, 74]),
  level('Spindle speed', 0, 2850, 35, 0),
  level('Spindle load', 3, 54, 6, 1, [68, 80]),
  level('Vibration', 0.2, 2.4, 0.3, 3, [3.2, 4]),
]
const states = [state('State', 1.5, 'WORKING', 'SET-UP', 'WAITING', 'ALARM'), state('Door closed', 0.5, true, false)]

/** The sensors of each kind of machine. */
const kinds = {
  'Machine': [level('Temperature', 21, 48, 0.8), level('Current', 0.4, 7.2, 0.6, 2), state('Running', 12, true, false)],
  'Lathe': [
    ...spindle,
    level('Coolant pressure', 0.1, 5.8, 0.2, 2),
    level('Coolant level', 82, 64, 1.5),
    ...states,
    state('Program', 33, 'O1204', 'O1207', 'O2210'),
  ],
  'Machining centre': [
    ...spindle,
    level('Coolant pressure', 0.1, 18.5, 0.6, 2),
    level('Coolant temperature', 19, 27, 0.4),
    level('Hydraulic pressure', 2, 62, 0.8, 1, [66, 72]),
    ...['X', 'Y', 'Z'].flatMap(axis => [level(`Axis ${axis} load`, 2, 31, 7), level(`Axis ${axis} temperature`, 21, 38, 0.5)]),
    ...states,
    state('Program', 33, 'P-880', 'P-881', 'P-902'),
    state('Tool', 0.4, 'T12 End mill', 'T04 Drill', 'T31 Face mill', 'T07 Tap'),
    state('Pallet', 21, 'A', 'B'),
    state('Chip conveyor', 0.8, true, false),
    state('Lubrication', 40, true, false),
  ],
  'Press': [
    level('Force', 0, 118, 4, 1, [128, 140]),
    level('Cycle time', 0, 6.4, 0.3, 2),
    state('State', 1.5, 'WORKING', 'WAITING', 'ALARM'),
  ],
  'Oven': [
    level('Chamber temperature', 60, 192, 1.6, 1, [205, 220]),
    level('Exhaust temperature', 30, 118, 3),
    level('Gas flow', 0, 14.2, 0.5, 2),
    state('Burner', 11, true, false),
  ],
  'Compressor': [
    level('Pressure', 6.1, 7.6, 0.15, 2, [8.1, 8.6]),
    level('Oil temperature', 28, 79, 1.1, 1, [88, 96]),
    level('Power', 2.5, 71, 3.2),
    state('State', 14, 'LOADED', 'UNLOADED', 'STANDBY'),
  ],
  'Chiller': [
    level('Supply temperature', 13, 7, 0.2, 2),
    level('Return temperature', 15, 12.5, 0.3, 2),
    level('Power', 1, 38, 2),
    state('Running', 25, true, false),
  ],
  'Transformer': [
    level('Oil temperature', 31, 58, 0.5, 1, [70, 80]),
    level('Voltage', 398, 400, 1.5, 1),
    level('Current', 210, 642, 18, 0),
  ],
  'Line': [level('Power', 4, 96, 5), level('Compressed air', 12, 310, 14, 0), state('State', 16, 'PRODUCING', 'SET-UP', 'STOPPED')],
} satisfies Record<string, Make[]>
export type MachineKind = keyof typeof kinds

export const sensorsOf = (kind: MachineKind, from: number): Sensor[] => kinds[kind].map(make => make(from))

/** A sensor that was removed after so many values. */
export function formerSensor(count: number, until: number): Sensor {
  // With both ends on multiples of the period there is one value per period, so exactly `count`:
  // for 2 values an `until` of 10,000 becomes 9,000, and `from` 6,000.
  const end = Math.floor(until / period) * period
  // Steady, since the daily gap without connection would take values away from the count.
  const simulation: ValueSimulation = {
    period,
    from: end - count * period,
    until: end,
    isSteady: true,
    kind: { name: 'level', rest: 24, work: 52, noise: 1.4, digits: 1 },
  }
  return { name: 'Oil temperature', type: 'NUMERIC', thresholds: [], simulation }
}
