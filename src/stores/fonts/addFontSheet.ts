import type { FontSheet } from './fontRegistry.ts'

function linkTo(address: string, name: string): Promise<void> {
  const link = document.createElement('link')
  link.rel = 'stylesheet'
  link.href = address
  link.dataset.font = name
  return new Promise((resolve, reject) => {
    link.onload = () => resolve()
    link.onerror = () => {
      // Left in the page, it would look like a font that is there.
      link.remove()
      reject(new Error(`Failed to load stylesheet for font: ${name}`))
    }
    document.head.append(link)
  })
}

/** Tells the browser where the font's files lie; each is fetched when a text needs it. */
export async function addFontSheet(name: string, sheet: FontSheet) {
  if ('address' in sheet) return linkTo(sheet.address, name)
  const style = document.createElement('style')
  style.dataset.font = name
  style.textContent = await sheet.text()
  document.head.append(style)
}
