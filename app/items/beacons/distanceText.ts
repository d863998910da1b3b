import { t } from '@/core/texts/translationsService'

/** In metres, with their sign. */
export const distanceText = (distance: number) => `${distance} ${t('meters').charAt(0).toLowerCase()}`
