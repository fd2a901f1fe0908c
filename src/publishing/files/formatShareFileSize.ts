import { formatNumber } from '../../texts/formatNumber.ts'

const kilobyte = 1024
const megabyte = kilobyte * 1024

export function formatShareFileSize(bytes: number): string {
  if (bytes < kilobyte) return `${bytes} B`
  if (bytes < megabyte) return `${formatNumber(bytes / kilobyte, 1)} KB`
  return `${formatNumber(bytes / megabyte, 1)} MB`
}
