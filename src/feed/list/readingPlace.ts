import { tabStorage } from '../../platform/deviceStorage.ts'

const key = 'restore-scroll-position'

/** Remembers how far somebody has read in the list at this address, for when they come back from one of its notes. */
export const rememberPlace = (offset: number, address: string) =>
  tabStorage.set(key, `${Math.round(offset)} ${address}`)

/** How far the list at this address was read. It answers once: the next visit begins at the top. */
export function takePlace(address: string): number | undefined {
  const [, offset, list] = /^(\d+)(?: (.+))?$/.exec(tabStorage.get(key) ?? '') ?? []
  tabStorage.remove(key)
  return offset === undefined || (list !== undefined && list !== address) ? undefined : Number(offset)
}
