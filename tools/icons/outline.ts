/** Half of the icons' stroke: a ring no larger than this would show a pinhole instead of a dot. */
const smallestRing = 0.75

function attributesOf(tag: string) {
  const found = new Map([...tag.matchAll(/([\w-]+)="([^"]*)"/g)].map(([, name, value]) => [name, value]))
  return {
    text: (name: string) => found.get(name) ?? '',
    number: (name: string) => Number(found.get(name) ?? 0),
  }
}

const round = (value: number) => String(Math.round(value * 1000) / 1000)

function ellipse(cx: number, cy: number, rx: number, ry: number): string {
  const arc = `a${round(rx)} ${round(ry)} 0 1 0`
  return `M${round(cx - rx)} ${round(cy)}${arc} ${round(rx * 2)} 0${arc} ${round(-rx * 2)} 0z`
}

function rectangle(x: number, y: number, width: number, height: number, radius: number): string {
  const [across, down] = [round(width - 2 * radius), round(height - 2 * radius)]
  if (radius === 0) return `M${x} ${y}h${across}v${down}h-${across}z`
  const corner = (dx: number, dy: number) => `a${radius} ${radius} 0 0 1 ${dx} ${dy}`
  return (
    `M${round(x + radius)} ${y}h${across}${corner(radius, radius)}v${down}${corner(-radius, radius)}` +
    `h-${across}${corner(-radius, -radius)}v-${down}${corner(radius, -radius)}z`
  )
}

/** A path's first move is absolute even when written in lower case; joined to another path it no longer is. */
function absoluteStart(data: string): string {
  return data.trim().replace(/^m\s*(-?\d*\.?\d+)[\s,]*(-?\d*\.?\d+)\s*(?=([-\d.])?)/, (_, x, y, next) => {
    return `M${x} ${y}${next === undefined ? '' : 'l'}`
  })
}

function pathOf(element: string, tag: string): string {
  const { text, number } = attributesOf(tag)
  switch (element) {
    case 'path':
      return absoluteStart(text('d'))
    case 'line':
      return `M${text('x1')} ${text('y1')}L${text('x2')} ${text('y2')}`
    case 'polyline':
      return `M${text('points')}`
    case 'polygon':
      return `M${text('points')}z`
    case 'rect':
      return rectangle(number('x'), number('y'), number('width'), number('height'), number('rx'))
    case 'ellipse':
      return ellipse(number('cx'), number('cy'), number('rx'), number('ry'))
    case 'circle': {
      const radius = number('r') <= 1 ? smallestRing : number('r')
      return ellipse(number('cx'), number('cy'), radius, radius)
    }
    default:
      throw new Error(`No path for <${element}>`)
  }
}

/** Joins all shapes of a line drawing into one path, which loads and paints fastest. */
export function outline(svg: string): string {
  const shapes = svg.slice(svg.indexOf('>', svg.indexOf('<svg')) + 1).matchAll(/<([a-z]+)\s([^>]*)>/g)
  return [...shapes].map(([, element = '', tag = '']) => pathOf(element, tag)).join('')
}
