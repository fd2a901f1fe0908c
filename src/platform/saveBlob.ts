/** Milliseconds. A download that has begun still needs its address. */
export const downloadTime = 60_000

/** Saves content as a download. Resolves when its source may be removed. */
export function saveBlob(blob: Blob, name: string): Promise<void> {
  const address = URL.createObjectURL(blob)
  const link = document.createElement('a')
  link.href = address
  link.download = name
  link.click()
  return new Promise((resolve) => {
    setTimeout(() => {
      URL.revokeObjectURL(address)
      resolve()
    }, downloadTime)
  })
}
