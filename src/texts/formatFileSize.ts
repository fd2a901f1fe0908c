import { formatSize } from './formatSize.ts'

const units = ['Bytes', 'KB', 'MB', 'GB', 'TB']

/** A file size in words, "2 KB". */
export function formatFileSize(bytes: number): string {
  if (bytes === 0) return formatSize(0, 'Byte')
  const exponent = Math.min(Math.floor(Math.log(bytes) / Math.log(1024)), units.length - 1)
  return formatSize(Math.round(bytes / 1024 ** exponent), units[exponent] ?? '')
}
