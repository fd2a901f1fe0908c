/** Such as "Europe/Paris". The offset alone says nothing about days before a change to daylight saving time. */
export const timeZone = () => Intl.DateTimeFormat().resolvedOptions().timeZone
