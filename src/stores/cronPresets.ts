import { translations } from '../texts/translations.ts'

/** How often the tasks of the service may run. */
export const cronPresets = () => [
  { label: translations.t('every-day'), value: '0 0 * * *' },
  { label: translations.t('every-week'), value: '0 0 * * 0' },
  { label: translations.t('every-month'), value: '0 0 1 * *' },
  { label: translations.t('every-three-month'), value: '0 0 1 */3 *' },
  { label: translations.t('every-half-year'), value: '0 0 1 */6 *' },
]
