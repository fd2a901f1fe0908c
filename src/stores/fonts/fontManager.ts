import { type FontEntry, type FontSheet, fontRegistry } from './fontRegistry.ts'

/** Used until the font has loaded, and for characters that it lacks. */
const fallbacks: Record<FontEntry['category'], string> = {
  'sans-serif': '-apple-system, BlinkMacSystemFont, "Segoe UI", Roboto, "Helvetica Neue", Arial, sans-serif',
  serif: 'Georgia, "Times New Roman", serif',
  monospace: '"Courier New", Consolas, monospace',
  display: 'cursive',
  handwriting: 'cursive',
}

/** Milliseconds to wait for a font, which may still load later. */
const fontTimeout = 5000

function findFont(name: string): FontEntry | undefined {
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
    }, fontTimeout)
  })
  await Promise.race([document.fonts.load(`16px "${name}"`), timeout]).finally(() => clearTimeout(timer))
}

/** Fonts that are loading or loaded. Failed ones are removed, so that the next call retries. */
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

/** Returns false if the font is unknown or does not load. */
async function loadFont(name: string): Promise<boolean> {
  const font = findFont(name)
  if (!font) return false
  const loading = loads.get(name) ?? load(name, font.sheet)
  loads.set(name, loading)
  return loading
}

/** Sets the page's font, which shows once it has loaded. Returns false if the font is unknown. */
function applyFont(name: string): boolean {
  const font = findFont(name)
  if (!font) return false
  const family = name === 'default' ? '' : `"${name}", ${fallbacks[font.category]}`
  document.body.style.fontFamily = family
  document.documentElement.style.setProperty('--font-family', family)
  void loadFont(name)
  return true
}

export const fontManager = { loadFont, applyFont }

/** Adds the font's `@font-face` rules. The browser fetches each file when a text needs it. */
async function addFontSheet(name: string, sheet: FontSheet) {
  const { default: faces } = await sheet()
  const style = document.createElement('style')
  style.dataset.font = name
  // The packages call a font with all weights in one file "… Variable".
  style.textContent = faces.replaceAll(' Variable', '')
  document.head.append(style)
}
