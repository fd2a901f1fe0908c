import { formatSize } from '../../texts/formatSize.ts'

const units = ['B', 'kB', 'MB', 'GB', 'TB', 'PB', 'EB', 'ZB', 'YB']

/** Formats a size in decimal units, as file managers do: "1.54 kB". */
export function formatDecimalSize(bytes: number | string): string {
  let size = Number(bytes)
  let unit = 0
  // Rounded first: 999 999 bytes are 1 MB, not 1000 kB.
  while (round(size) >= 1000 && unit < units.length - 1) {
    size /= 1000
    unit += 1
  }
  return formatSize(round(size), units[unit] ?? '')
}

const round = (size: number) => Math.round(size * 100) / 100
