/*
 * Turns a byte count into text in KB or MB.
 */
import { formatSize } from '../../texts/formatSize.ts'

const mebibyte = 1024 ** 2

/** The size of a download: "512 KB", "1.5 MB". */
export function formatTransferSize(bytes: number | null | undefined): string {
  // Covers null, undefined, NaN and negative counts.
  if (!bytes || bytes < 0) return formatSize(0, 'KB')
  if (bytes < mebibyte) return formatSize(Math.round(bytes / 1024), 'KB')
  return formatSize(bytes / mebibyte, 'MB', 1)
}
