/*
 * Describes the recurring maintenance of the machines as plain data, without any calendar date:
 * each task says how many days from today its next activity lies and after how many days it
 * returns. The plan therefore moves along with the day on which it is read. Two forms of task
 * occur, work with a beginning and a duration, and deadlines with only an hour by which they are
 * due. The answers and parts to be recorded are written down along with each task.
 */
import type { ActivityType } from '../../app/modules/maintenance/records.ts'
import type { Priority } from '../../app/requests/records.ts'

/** A recurring maintenance task. */
export interface MaintenanceTask {
  /**
   * Not unique: two lathes share the title for greasing, for example. Only the title together with
   * the item tells the tasks apart.
   */
  title: string
  description?: string
  /**
   * The machine by its name, spelt as in the requests of conversations.ts where both mention the
   * same one, such as Press PR-12.
   */
  item: string
  /** The interval in days. */
  every: number
  /** Days from today to the next activity; negative for one that is overdue or was done recently. */
  next: number
  /** The hour of the day at which it begins, or is due. */
  at?: number
  /** The duration in hours, or in days with `inDays`. */
  takes?: number
  /**
   * Changes the unit of `takes`: 2 means two hours without it and two days with it. The tasks that
   * set it give no hour in `at`, since they fill whole days.
   */
  inDays?: boolean
  /**
   * Left out for ordinary work. The tasks with DEADLINE have an hour in `at` but no `takes`,
   * because they are due at a moment and occupy no time.
   */
  type?: ActivityType
  category: string
  priority?: Priority
  /**
   * The points to tick off, in the order of the work where this matters: the machine is locked
   * before it is greased, and the test run comes last.
   */
  checks: string[]
  /**
   * The answers are text even where they look like numbers. One of them, 6 240, contains a space,
   * so it can't simply be converted with `Number`.
   */
  questions?: [question: string, answer: string][]
  /**
   * Spare parts with the number of pieces; left out if the task uses none.
   */
  parts?: [component: string, quantity: number][]
}

/**
 * All intervals are multiples of seven, so a task returns on the same weekday; 364 days stand for
 * a year for this reason. An activity may run past midnight: the change of coolant begins at 22
 * and takes 9 hours, so it ends at 7 the next morning. The two compressors are checked one after
 * the other, at 14 and at 15, for an hour each. A negative `next` works the same way: with -2 and
 * an interval of 28, the activity after it is 26 days ahead.
 */
export const maintenanceTasks: MaintenanceTask[] = [
  {
    title: 'Grease spindle bearings', item: 'Lathe TR-40', every: 28, next: 0, at: 8, takes: 2, category: 'Wear', priority: 'HIGH',
    description: 'Four strokes of the grease gun at each nipple, with the spindle turning by hand.',
    checks: ['Machine switched off and locked', 'Old grease wiped away', 'Both nipples greased', 'Test run of five minutes'],
    questions: [['Temperature after the test run (°C)', '41'], ['Spindle hours', '6 240']],
  },
  {
    title: 'Grease spindle bearings', item: 'Lathe TR-42', every: 28, next: 8, at: 8, takes: 2, category: 'Wear',
    checks: ['Machine switched off and locked', 'Old grease wiped away', 'Both nipples greased', 'Test run of five minutes'],
    questions: [['Temperature after the test run (°C)', '39'], ['Spindle hours', '5 810']],
  },
  {
    title: 'Change coolant', item: 'Lathe TR-60', every: 84, next: 2, at: 22, takes: 9, category: 'Overheating',
    description: 'During the night shift. 180 litres, ready in the store since Monday.',
    checks: ['Tank emptied and cleaned', 'Filter changed', 'Concentration measured'], questions: [['Concentration (%)', '7.5']], parts: [['Coolant filter', 1]],
  },
  {
    title: 'Weekly check of compressed air', item: 'Compressor 1', every: 7, next: 0, at: 14, takes: 1, category: 'Noise',
    checks: ['Oil level', 'Condensate drained', 'Belt tension'], questions: [['Pressure (bar)', '7.9']],
  },
  {
    title: 'Weekly check of compressed air', item: 'Compressor 2', every: 7, next: 0, at: 15, takes: 1, category: 'Noise',
    checks: ['Oil level', 'Condensate drained', 'Belt tension'], questions: [['Pressure (bar)', '8.0']],
  },
  {
    title: 'Test safety fence', item: 'Loading robot', every: 28, next: -2, type: 'DEADLINE', at: 17, category: 'Electrical fault', priority: 'HIGH',
    description: 'Required by the insurance. The report goes to the safety officer.',
    checks: ['Door switches stop the robot', 'Emergency stop at the panel', 'Emergency stop at the door', 'Light curtain'],
  },
  {
    title: 'Test safety fence', item: 'Deburring cell', every: 28, next: 5, type: 'DEADLINE', at: 17, category: 'Electrical fault', priority: 'HIGH',
    checks: ['Door switches stop the robot', 'Emergency stop at the panel', 'Emergency stop at the door', 'Light curtain'],
  },
  {
    title: 'Clean nozzles', item: 'Washing tunnel', every: 14, next: 3, at: 13, takes: 3, category: 'Leak',
    checks: ['Nozzles of the first bath', 'Nozzles of the rinse', 'Pump screens'], questions: [['Nozzles changed', '2']],
  },
  {
    title: 'Align pallet changer', item: 'Machining centre MC-5', every: 91, next: 12, inDays: true, takes: 2, category: 'Wear',
    description: 'With the maker’s technician. The line stands for both days.',
    checks: ['Reference run', 'Play of the guides', 'Clamping force', 'First piece measured'], questions: [['Play in X (µm)', '12'], ['Play in Y (µm)', '9']], parts: [['Bearing 6204', 2]],
  },
  {
    title: 'Check hydraulic hoses', item: 'Press PR-12', every: 28, next: 1, at: 10, takes: 1.5, category: 'Leak', priority: 'HIGH',
    checks: ['No leaks at rest', 'No leaks at 180 bar', 'Hoses younger than six years'], questions: [['Pressure held for five minutes (bar)', '180']], parts: [['Hydraulic hose', 1]],
  },
  {
    title: 'Calibrate pressure gauges', item: 'Test bench A', every: 182, next: 20, type: 'DEADLINE', at: 12, category: 'Wear',
    checks: ['Compared with the reference gauge', 'Certificate filed'], questions: [['Number of the certificate', 'CAL-2231']],
  },
  {
    title: 'Calibrate pressure gauges', item: 'Test bench B', every: 182, next: 27, type: 'DEADLINE', at: 12, category: 'Wear',
    checks: ['Compared with the reference gauge', 'Certificate filed'], questions: [['Number of the certificate', 'CAL-2232']],
  },
  {
    title: 'Service burner', item: 'Oven', every: 91, next: -1, at: 7, takes: 5, category: 'Overheating', priority: 'HIGH',
    description: 'The oven has to be cold: switched off at 22:00 the evening before.',
    checks: ['Flame sensor cleaned', 'Gas valve tight', 'Air filter changed', 'Exhaust values measured'], questions: [['CO in the exhaust (ppm)', '28']], parts: [['Flame sensor', 1]],
  },
  {
    title: 'Change filter mats', item: 'Spray booth', every: 14, next: 0, at: 6, takes: 1, category: 'Wear',
    checks: ['Floor mats', 'Ceiling mats', 'Air flow measured'], questions: [['Air flow (m/s)', '0.45']],
  },
  {
    title: 'Check refrigerant', item: 'Chiller', every: 182, next: 34, at: 9, takes: 3, category: 'Leak',
    description: 'By a certified person. The log of the plant has to be filled in as well.',
    checks: ['No leak found', 'Log of the plant filled in'], questions: [['Refrigerant added (kg)', '0']],
  },
  {
    title: 'Thermal pictures of the switchgear', item: 'Transformer room', every: 364, next: 41, inDays: true, takes: 1, category: 'Electrical fault',
    checks: ['All panels under load', 'Pictures filed', 'Loose clamps tightened'], questions: [['Highest temperature (°C)', '52']],
  },
  {
    title: 'Check torque of the spindles', item: 'Screwing station', every: 28, next: 16, type: 'DEADLINE', at: 16, category: 'Wear',
    checks: ['Five screws with the test wrench', 'Bits without wear', 'Cables and plugs'], questions: [['Mean torque (Nm)', '12.1']],
  },
  {
    title: 'Yearly service of the pump', item: 'Brine pump', every: 182, next: 4, at: 10, takes: 4, category: 'Leak',
    checks: ['Shaft seal', 'Bearings', 'Alignment of the motor'], questions: [['Vibration (mm/s)', '1.8']], parts: [['Shaft seal 40 mm', 1]],
  },
  {
    title: 'Yearly service of the pump', item: 'Cooling pump', every: 182, next: 18, at: 10, takes: 4, category: 'Leak',
    checks: ['Shaft seal', 'Bearings', 'Alignment of the motor'], questions: [['Vibration (mm/s)', '2.1']], parts: [['Shaft seal 40 mm', 1]],
  },
]
