import { type FontEntry, type FontSheet, fontRegistry } from './fontRegistry.ts'

/** What the page shows until the font is here, and for the characters that it lacks. */
const fallbacks: Record<FontEntry['category'], string> = {
  'sans-serif': '-apple-system, BlinkMacSystemFont, "Segoe UI", Roboto, "Helvetica Neue", Arial, sans-serif',
  serif: 'Georgia, "Times New Roman", serif',
  monospace: '"Courier New", Consolas, monospace',
  display: 'cursive',
  handwriting: 'cursive',
}

/** In milliseconds. A font that takes longer is still on its way. */
const longestWait = 5000

function registered(name: string): FontEntry | undefined {
  const font = fontRegistry.find((entry) => entry.name === name)
  if (!font) console.warn(`FontManager: Font "${name}" not found in registry`)
  return font
}

async function waitForFont(name: string) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const timeout = new Promise<void>((resolve) => {
    timer = setTimeout(() => {
      console.warn(
        `FontManager: Timeout waiting for font "${name}" to load; continuing without confirmed load status (font may not be applied correctly)`,
      )
      resolve()
    }, longestWait)
  })
  await Promise.race([document.fonts.load(`16px "${name}"`), timeout]).finally(() => clearTimeout(timer))
}

/** The fonts that are here or on their way. One that failed is not among them: the next call tries again. */
const loads = new Map<string, Promise<boolean>>()

async function load(name: string, sheet: FontEntry['sheet']): Promise<boolean> {
  if (!sheet) return true
  try {
    await addFontSheet(name, sheet)
    await waitForFont(name)
    return true
  } catch (error) {
    loads.delete(name)
    console.error(`FontManager: Failed to load font "${name}":`, error)
    return false
  }
}

/** Answers false when the font cannot be had. */
async function loadFont(name: string): Promise<boolean> {
  const font = registered(name)
  if (!font) return false
  const loading = loads.get(name) ?? load(name, font.sheet)
  loads.set(name, loading)
  return loading
}

/** Shows the page in the font as soon as it is here. Answers false for one that nobody knows, and changes nothing. */
function applyFont(name: string): boolean {
  const font = registered(name)
  if (!font) return false
  const family = name === 'default' ? '' : `"${name}", ${fallbacks[font.category]}`
  document.body.style.fontFamily = family
  document.documentElement.style.setProperty('--font-family', family)
  void loadFont(name)
  return true
}

export const fontManager = { loadFont, applyFont }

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
async function addFontSheet(name: string, sheet: FontSheet) {
  if ('address' in sheet) return linkTo(sheet.address, name)
  const style = document.createElement('style')
  style.dataset.font = name
  style.textContent = await sheet.text()
  document.head.append(style)
}
