import { useLayoutEffect, useRef } from 'react'
import { useLocation, useNavigationType } from 'react-router'
import { tabStorage } from '../../platform/deviceStorage.ts'

/**
 * Restores the scroll position when people navigate back to a list. It must be rendered before the cards: they then
 * mount where the reader will be.
 */
export function ScrollRestoration() {
  const marker = useRef<HTMLSpanElement>(null)
  const isReturn = useNavigationType() === 'POP'
  const { key, pathname, search } = useLocation()
  // biome-ignore lint/correctness/useExhaustiveDependencies: each visit has its own key, also to the same list
  useLayoutEffect(() => {
    const area = marker.current?.closest('.scroll-area')
    const address = pathname + search
    const top = takeScrollOffset(address, isReturn)
    if (top !== undefined) area?.scrollTo({ top, behavior: 'instant' })
    return () => {
      if (area) saveScrollOffset(area.scrollTop, address)
    }
  }, [key, pathname, search])
  return <span ref={marker} hidden />
}

/** Has one line per list: pixels, a space and its address. A line with pixels alone applies to the next list shown. */
const storageKey = 'restore-scroll-position'
/** Every tag is a list of its own, and browsers go back no further than this. */
const maxEntries = 50

interface SavedOffset {
  offset: number
  address?: string
}

export const saveScrollOffset = (offset: number, address: string) =>
  writeEntries([
    ...readEntries().filter((entry) => entry.address !== address),
    { offset: Math.round(offset), address },
  ])

/** Returns the offset at which the list at this address should start, and removes it: it applies once. */
export function takeScrollOffset(address: string, isReturn: boolean): number | undefined {
  const entries = readEntries()
  const forNext = entries.find((entry) => entry.address === undefined)
  const own = entries.find((entry) => entry.address === address)
  writeEntries(entries.filter((entry) => entry !== forNext && entry !== own))
  return (forNext ?? (isReturn ? own : undefined))?.offset
}

const readEntries = (): SavedOffset[] =>
  Array.from((tabStorage.get(storageKey) ?? '').matchAll(/^(\d+)(?: (.+))?$/gm), ([, offset, address]) => ({
    offset: Number(offset),
    address,
  }))

function writeEntries(entries: SavedOffset[]) {
  const lines = entries.slice(-maxEntries).map(({ offset, address = '' }) => `${offset} ${address}`.trim())
  if (lines.length > 0) tabStorage.set(storageKey, lines.join('\n'))
  else tabStorage.remove(storageKey)
}
