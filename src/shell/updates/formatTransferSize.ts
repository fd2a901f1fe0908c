import { formatNumber } from '../../texts/formatNumber.ts'

const mebibyte = 1024 ** 2

/** The size of a download: "512 KB", "1.5 MB". */
export function formatTransferSize(bytes: number | null | undefined): string {
  if (!bytes || bytes < 0) return '0 KB'
  if (bytes < mebibyte) return `${Math.round(bytes / 1024)} KB`
  return `${formatNumber(bytes / mebibyte, 1)} MB`
}
