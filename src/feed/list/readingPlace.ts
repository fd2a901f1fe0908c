import { tabStorage } from '../../platform/deviceStorage.ts'

/** Holds a line for each list: pixels, a blank, and its address. Pixels alone are meant for whatever list comes next. */
const key = 'restore-scroll-position'
/** Every tag is a list of its own, and browsers go back no further than this. */
const mostPlaces = 50

interface Place {
  offset: number
  address?: string
}

const readPlaces = (): Place[] =>
  Array.from((tabStorage.get(key) ?? '').matchAll(/^(\d+)(?: (.+))?$/gm), ([, offset, address]) => ({
    offset: Number(offset),
    address,
  }))

function writePlaces(places: Place[]) {
  const lines = places.slice(-mostPlaces).map(({ offset, address = '' }) => `${offset} ${address}`.trim())
  if (lines.length > 0) tabStorage.set(key, lines.join('\n'))
  else tabStorage.remove(key)
}

/** Remembers how far somebody has read in the list at this address, for when they come back to it. */
export const rememberPlace = (offset: number, address: string) =>
  writePlaces([
    ...readPlaces().filter((place) => place.address !== address),
    { offset: Math.round(offset), address },
  ])

/**
 * How far down the list at this address is to begin. It answers once: the next visit begins at the top, and so does one
 * that does not lead back.
 */
export function takePlace(address: string, isReturn: boolean): number | undefined {
  const places = readPlaces()
  const forNext = places.find((place) => place.address === undefined)
  const own = places.find((place) => place.address === address)
  writePlaces(places.filter((place) => place !== forNext && place !== own))
  return (forNext ?? (isReturn ? own : undefined))?.offset
}
