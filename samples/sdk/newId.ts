/**
 * A new id for what people begin. Keep it until the service has answered: sent again after a lost answer, a record is there
 * once. Browsers have `randomUUID` only for pages of an origin, and an App has none.
 */
export function newId(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(16))
  const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('')
  return hex.replace(/(.{8})(.{4}).(.{3}).(.{3})(.{12})/, '$1-$2-4$3-8$4-$5')
}
