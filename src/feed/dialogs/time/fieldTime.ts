import { formatDate } from '../../../stores/time/formatDate.ts'

/** A time as a field for local times takes it: to the second, by the device's clock. */
export const toFieldTime = (time: Date | string | null) =>
  time ? formatDate(new Date(time), 'YYYY-MM-DDTHH:mm:ss') : ''

/** What a field says, as ISO text. Until somebody changes it, that is the time it began with, to the millisecond. */
export function fromFieldTime(field: string, before: string | null): string | null {
  if (field === toFieldTime(before)) return before
  return field ? new Date(field).toISOString() : null
}
