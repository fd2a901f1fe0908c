import { tabStorage } from '../../platform/deviceStorage.ts'

const key = 'restore-scroll-position'

/** Remembers how far somebody has read in the list at this address, for when they come back to it. */
export const rememberPlace = (offset: number, address: string) =>
  tabStorage.set(key, `${Math.round(offset)} ${address}`)

/**
 * How far down the list at this address is to begin. It answers once: the next visit begins at the top, and so does one
 * that does not lead back. A place without an address is meant for whatever list comes next.
 */
export function takePlace(address: string, isReturn: boolean): number | undefined {
  const [, offset, list] = /^(\d+)(?: (.+))?$/.exec(tabStorage.get(key) ?? '') ?? []
  tabStorage.remove(key)
  const isMeant = list === undefined || (isReturn && list === address)
  return offset !== undefined && isMeant ? Number(offset) : undefined
}
