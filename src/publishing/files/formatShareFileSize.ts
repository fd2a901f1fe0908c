import { formatSize } from '../../texts/formatSize.ts'

const kilobyte = 1024
const megabyte = kilobyte * 1024

export function formatShareFileSize(bytes: number): string {
  if (bytes < kilobyte) return formatSize(bytes, 'B')
  if (bytes < megabyte) return formatSize(bytes / kilobyte, 'KB', 1)
  return formatSize(bytes / megabyte, 'MB', 1)
}
