/** An element of an icon with its allowed attributes. */
export interface IconPart {
  name: string
  attributes: Record<string, string>
  children: (IconPart | string)[]
}

/** An icon without its svg element. */
export interface IconSource {
  viewBox: string
  body: string
}

export interface SafeIcon {
  viewBox: string
  parts: IconPart[]
}

const svgNamespace = 'http://www.w3.org/2000/svg'

const elements = new Map(
  [
    ...['g', 'path', 'circle', 'ellipse', 'line', 'polygon', 'polyline', 'rect', 'defs', 'clipPath', 'mask'],
    ...['linearGradient', 'radialGradient', 'stop', 'title'],
  ].map((name) => [name.toLowerCase(), name]),
)

/** Icons with one of these attributes are refused. */
const forbiddenAttribute = /^(?:on.*|href|src|style)$/i

const drawnAttributes = new Set([
  ...['id', 'd', 'points', 'x', 'y', 'x1', 'x2', 'y1', 'y2', 'cx', 'cy', 'r', 'rx', 'ry', 'fx', 'fy', 'fr'],
  ...['width', 'height', 'transform', 'opacity', 'offset', 'pathLength', 'color', 'vector-effect'],
  ...['fill', 'fill-rule', 'fill-opacity', 'clip-rule', 'clip-path', 'mask', 'stop-color', 'stop-opacity'],
  ...['stroke', 'stroke-width', 'stroke-linecap', 'stroke-linejoin', 'stroke-miterlimit', 'stroke-opacity'],
  ...['stroke-dasharray', 'stroke-dashoffset', 'paint-order', 'gradientUnits', 'gradientTransform'],
  ...['spreadMethod', 'clipPathUnits', 'maskUnits', 'maskContentUnits'],
])

const ownReference = /^\s*url\(\s*#([\w.-]+)\s*\)\s*$/

/** Only these are allowed: others could load external files, such as `image-set()` or an escaped `url()`. */
const harmlessFunctions = /^(?:rgba?|hsla?|matrix|translate|scale|rotate|skew[xy])$/i

const isHarmless = (value: string) =>
  !/[\\"'@]/.test(value) &&
  [...value.matchAll(/([^\s(),]*)\s*\(/g)].every(([, name = '']) => harmlessFunctions.test(name))

class UnsafeIcon extends Error {}

/** Adds the prefix to ids. Otherwise icons on the same page could use each other's gradients. */
function readAttributes(element: Element, prefix: string): Record<string, string> {
  const read = [...element.attributes].flatMap(({ localName, name, value }): [string, string][] => {
    if (forbiddenAttribute.test(localName)) throw new UnsafeIcon()
    if (!drawnAttributes.has(name)) return []
    if (name === 'id') return [[name, prefix + value]]
    const [, id] = ownReference.exec(value) ?? []
    if (id === undefined && !isHarmless(value)) throw new UnsafeIcon()
    return [[name, id === undefined ? value : `url(#${prefix}${id})`]]
  })
  // Converts them to React's names.
  return Object.fromEntries(
    read.map(([name, value]) => [name.replace(/-([a-z])/g, (_, letter) => letter.toUpperCase()), value]),
  )
}

function readPart(element: Element, prefix: string): IconPart {
  const name = elements.get(element.localName.toLowerCase())
  if (!name || element.namespaceURI !== svgNamespace) throw new UnsafeIcon()
  const children =
    name === 'title' ? [element.textContent] : [...element.children].map((child) => readPart(child, prefix))
  return { name, attributes: readAttributes(element, prefix), children }
}

function isViewBox(viewBox: string): boolean {
  const numbers = viewBox
    .trim()
    .split(/[\s,]+/)
    .map(Number)
  const [, , width = 0, height = 0] = numbers
  return numbers.length === 4 && numbers.every(Number.isFinite) && width > 0 && height > 0
}

/**
 * Parses an untrusted icon. Returns undefined unless it is safe to insert into the page. The prefix makes its ids
 * unique.
 */
export function safeIconSvg({ viewBox, body }: IconSource, prefix: string): SafeIcon | undefined {
  if (!isViewBox(viewBox)) return undefined
  const source = `<svg xmlns="${svgNamespace}">${body}</svg>`
  const { documentElement: root } = new DOMParser().parseFromString(source, 'image/svg+xml')
  if (root.localName !== 'svg' || root.querySelector('parsererror')) return undefined
  try {
    return { viewBox, parts: [...root.children].map((child) => readPart(child, prefix)) }
  } catch (error) {
    if (error instanceof UnsafeIcon) return undefined
    throw error
  }
}
