/** Such as "Europe/Paris". The offset alone says nothing about days before a change to daylight saving time. */
export const timeZone = () => Intl.DateTimeFormat().resolvedOptions().timeZone

/** The date where the user is, and their time zone, as models are told them. */
export const localDay = () => `${new Date().toDateString()}, ${timeZone()}`
