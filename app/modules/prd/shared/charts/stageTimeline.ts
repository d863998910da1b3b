import type { Span } from '@/components/charts/zoomWindow'
import type { Request } from '@/requests/records'
import type { Sampling } from '../../records'
import { lastMeasured } from '../stage/productionUtils'

/** The opening or closure of a request. */
interface RequestMark {
  time: number
  request: Request
  isOpening: boolean
}

/** The data of a stage's charts, independent of the measure. */
export interface StageTimeline {
  /** Valid samplings, sorted by time. */
  points: readonly Sampling[]
  /** The last actual count; any forecast starts here. */
  last?: Sampling
  hasForecast: boolean
  pauses: Span[]
  marks: RequestMark[]
  /** Time ranges with an open request. */
  requestSpans: Span[]
}

/** Marks of all requests, and the time ranges between them in which a request was open. */
function requestLine(requests: readonly Request[], [first, last]: Span) {
  const isWithin = (time: number) => time > first && time < last
  const marks: RequestMark[] = []
  let [startsOpen, endsOpen] = [false, false]
  for (const request of requests) {
    const { openingTime, closureTime } = request
    const isOpenedHere = isWithin(openingTime)
    if (isOpenedHere) marks.push({ time: openingTime, request, isOpening: true })
    if (closureTime && isWithin(closureTime)) {
      startsOpen ||= !marks.length
      marks.push({ time: closureTime, request, isOpening: false })
    } else endsOpen ||= isOpenedHere
  }
  marks.sort((one, other) => one.time - other.time)

  const switches = [
    ...(startsOpen ? [{ time: first, isOpening: true }] : []),
    ...marks,
    ...(endsOpen ? [{ time: last, isOpening: false }] : []),
  ]
  const requestSpans = switches.flatMap(({ time, isOpening }, index): Span[] => {
    const next = switches[index + 1]
    return isOpening && next ? [[time, next.time]] : []
  })
  return { marks, requestSpans }
}

export function timelineOf(samplings: readonly Sampling[], requests: readonly Request[] = []): StageTimeline {
  const points = samplings.filter(({ valid }) => valid)
  const [first, last] = [points[0], points.at(-1)]
  return {
    points,
    last: lastMeasured(points),
    hasForecast: points.some(({ projection }) => projection),
    pauses: points.flatMap(({ pauseStart, timestamp }, index): Span[] => {
      const next = points[index + 1]
      return pauseStart && next ? [[timestamp, next.timestamp]] : []
    }),
    ...(first && last ? requestLine(requests, [first.timestamp, last.timestamp]) : { marks: [], requestSpans: [] }),
  }
}
