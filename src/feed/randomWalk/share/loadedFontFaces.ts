import { dataUrl } from '../../../platform/dataUrl.ts'

/**
 * The `@font-face` rules of the typefaces that an element uses, with their files as data. A Chinese typeface has a
 * hundred files, of which a text needs a few: only what the browser has loaded is included.
 */
export async function loadedFontFaces(element: Element): Promise<string> {
  const families = new Set(
    [element, ...element.querySelectorAll('*')].flatMap((part) =>
      familiesOf(getComputedStyle(part).fontFamily),
    ),
  )
  const loaded = new Set([...document.fonts].filter(({ status }) => status === 'loaded').map(faceKey))
  const faces = [...document.styleSheets].flatMap(fontFacesOf).filter(({ rule }) => {
    const face = {
      family: rule.style.getPropertyValue('font-family'),
      style: rule.style.getPropertyValue('font-style') || 'normal',
      weight: rule.style.getPropertyValue('font-weight') || 'normal',
      unicodeRange: rule.style.getPropertyValue('unicode-range') || 'U+0-10FFFF',
    }
    return familiesOf(face.family).some((family) => families.has(family)) && loaded.has(faceKey(face))
  })
  const rules = await Promise.all(faces.map(withFile))
  return rules.join('\n')
}

const familiesOf = (list: string) =>
  list.split(',').map((family) => family.trim().replace(/^["']|["']$/g, ''))

const faceKey = ({
  family,
  style,
  weight,
  unicodeRange,
}: Pick<FontFace, 'family' | 'style' | 'weight' | 'unicodeRange'>) =>
  [familiesOf(family)[0], style, weight, unicodeRange.replace(/\s/g, '').toUpperCase()].join(' ')

interface Face {
  rule: CSSFontFaceRule
  /** Of the style sheet, from which the address of the file counts. */
  address: string
}

function fontFacesOf(sheet: CSSStyleSheet): Face[] {
  const address = sheet.href ?? document.baseURI
  return rulesOf(sheet).flatMap((rule) => {
    if (rule instanceof CSSImportRule) return rule.styleSheet ? fontFacesOf(rule.styleSheet) : []
    return rule instanceof CSSFontFaceRule ? [{ rule, address }] : []
  })
}

/** The rules of another host's sheet can't be read. */
function rulesOf(sheet: CSSStyleSheet): CSSRule[] {
  try {
    return [...sheet.cssRules]
  } catch {
    return []
  }
}

async function withFile({ rule, address }: Face): Promise<string> {
  const source = /url\(["']?([^"')]+)["']?\)/.exec(rule.style.getPropertyValue('src'))?.[1]
  if (!source) return ''
  const response = await fetch(new URL(source, address))
  const data = await dataUrl(await response.blob())
  return rule.cssText.replace(/src:[^;]+;/, `src: url("${data}");`)
}
