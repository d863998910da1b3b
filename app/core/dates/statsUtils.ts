import { endOfISOWeek, parse, startOfDay, startOfISOWeek, startOfMonth, subMonths } from 'date-fns'
import { t } from '../texts/translationsService'
import { capitalise, type Point, writeDate } from './dates'

/** `key` is the format of periods in filters and on the server: 20200105, 202053 (ISO week), 202001. */
const periods = {
  DAY: { key: 'yyyyMMdd', startOf: startOfDay, defaultMonths: 1 },
  WEEK: { key: 'RRRRII', startOf: startOfISOWeek, defaultMonths: 3 },
  MONTH: { key: 'yyyyMM', startOf: startOfMonth, defaultMonths: 12 },
}
export type PeriodType = keyof typeof periods
type MaybeType = PeriodType | null | undefined

const week = "'W'II RRRR"

const isPeriodType = (type: unknown): type is PeriodType => typeof type === 'string' && Object.hasOwn(periods, type)

/** The start of the period that a key names. */
export const periodStart = (type: PeriodType, key: string) => parse(key, periods[type].key, new Date())

/** The key of the period that holds a point in time. */
export const fromDateToIso = (type: MaybeType, point: Point) => (isPeriodType(type) ? writeDate(point, periods[type].key) : '')

/** Whether a point in time lies in the period in progress. */
export const isSamePeriod = (type: MaybeType, point: Point) =>
  isPeriodType(type) && fromDateToIso(type, point) === fromDateToIso(type, new Date())

/** Chart style of a row; the period in progress is pale and dashed. */
export interface RowStyle {
  alpha: number
  dashLength: number
}
type Converted<Row> = Omit<Row, 'period'> & { period: Date }

/** Converts a row from the server for the charts; in a ranking, each entry gets the style. */
export function periodTypeConverter<Row extends { period: string }>(type: PeriodType, row: Row): Converted<Row> & RowStyle
export function periodTypeConverter<Row extends { period: string; ranking: object[] }>(
  type: PeriodType,
  row: Row,
  isRanking: true,
): Omit<Converted<Row>, 'ranking'> & { ranking: (Row['ranking'][number] & RowStyle)[] }
export function periodTypeConverter(type: PeriodType, row: { period: string; ranking?: object[] }, isRanking = false): object {
  const period = periodStart(type, row.period)
  const style: RowStyle = isSamePeriod(type, period) ? { alpha: 0.4, dashLength: 4 } : { alpha: 1, dashLength: 0 }
  return isRanking ? { ...row, period, ranking: row.ranking?.map(entry => ({ ...entry, ...style })) } : { ...row, period, ...style }
}

/** Translated name of a period type. */
export const getPeriodLabel = (type: MaybeType) => (isPeriodType(type) ? t(type.toLowerCase()) : '')

/** Label of a period on a chart's axis. */
export function periodToString(type: MaybeType, point: Point): string {
  if (!isPeriodType(type)) return ''
  if (type === 'WEEK') return writeDate(point, week)
  const month = capitalise(writeDate(point, 'MMM yyyy'))
  return type === 'DAY' ? `${writeDate(point, 'd')} ${month}` : month
}

/** Tooltip of a period in a chart: a title and smaller lines below it. */
export function getchartPeriodLabel(type: MaybeType, point: Point): { title: string; lines: string[] } {
  if (!isPeriodType(type)) return { title: '', lines: [] }
  const title = writeDate(point, { DAY: 'dd MMM yyyy', WEEK: week, MONTH: 'MMM yyyy' }[type])
  const lines = type === 'WEEK' ? [[point, endOfISOWeek(point)].map(day => writeDate(day, 'dd/MM/yyyy')).join(' - ')] : []
  return { title, lines: isSamePeriod(type, point) ? [...lines, t('period_in_progress')] : lines }
}

/** File name of an exported chart; `since` and `until` are used unchanged if they are text. */
export function getChartFileName(title: string, type: MaybeType, since: Point | string, until?: Point | string | null): string {
  const range = [since, until ?? []].flat().map(end => (typeof end === 'string' ? end : fromDateToIso(type, end)))
  return [title, range.join('-'), getPeriodLabel(type)].filter(Boolean).join(' ')
}

type Key = string | null | undefined

/** The earlier of two period keys of the same type; as text they sort chronologically. */
export function getLowerDate(first: Key, second: Key): string | null {
  if (!first || !second) return first || second || null
  return first < second ? first : second
}

export interface PeriodFilter {
  periodType?: PeriodType | null
  since?: string | null
  until?: string | null
  /** True once the user has chosen a range. */
  isChangedPeriod?: boolean
}

export function setDefaultRange(filter: PeriodFilter) {
  const type = filter.periodType
  if (isPeriodType(type)) {
    const today = new Date()
    filter.since = fromDateToIso(type, subMonths(today, periods[type].defaultMonths))
    filter.until = fromDateToIso(type, today)
  }
  filter.isChangedPeriod = false
}
