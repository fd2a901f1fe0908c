import { useEffect } from 'react'

let openSheets = 0

function count(change: 1 | -1) {
  openSheets += change
  const { dataset } = document.documentElement
  if (openSheets > 0) dataset.mobileFluidSheetOpen = 'true'
  else delete dataset.mobileFluidSheetOpen
}

/** Marks the page while a sheet lies over it, for styles of what is below. */
export function useSheetMark(isOpen: boolean) {
  useEffect(() => {
    if (!isOpen) return
    count(1)
    return () => count(-1)
  }, [isOpen])
}
