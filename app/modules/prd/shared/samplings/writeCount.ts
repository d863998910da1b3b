import { writeNumber } from '@/components/charts/chart'

/** A number that may be missing. */
export const writeCount = (count?: number | null, unit = '') => (typeof count === 'number' ? writeNumber(count) + unit : '-')
