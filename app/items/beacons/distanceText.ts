import { t } from '@/core/texts/translationsService'

/** Formats a distance in metres. */
export const distanceText = (distance: number) => `${distance} ${t('meters').charAt(0).toLowerCase()}`
