import { mixHex } from '../geometry/colours.ts'
import { hundredths } from '../geometry/numbers.ts'
import { pillPath } from '../geometry/paths.ts'
import type { MascotFrame } from '../motion/MascotFrame.ts'
import type { MascotDot } from '../poses/MascotPose.ts'

/** Writes a frame into the drawing of `MascotCanvas`. */
export function paintFrame(drawing: SVGSVGElement, frame: MascotFrame): void {
  const { body, bodyAlpha, notif, notch } = frame
  const part = (name: string) => drawing.querySelector(`[data-part="${name}"]`)
  write(part('outline'), { d: frame.bodyPath })
  write(part('notch'), { cx: notch?.x, cy: notch?.y, r: notch?.r ?? 0 })
  write(part('badge'), { cx: notif?.x, cy: notif?.y, r: notif?.r ?? 0 })
  write(part('body'), { opacity: bodyAlpha })
  write(part('shadow'), { cx: body.x, cy: body.y + 32, r: 1.9 * body.r, opacity: bodyAlpha })
  writeAll(
    part('cheeks'),
    'circle',
    frame.cheeks.map(({ x, y, r, alpha }) => ({ cx: x, cy: y, r, opacity: alpha })),
  )
  writeAll(
    part('eyes'),
    'path',
    frame.eyes.map(({ d, matrix, alpha }) => ({ d, transform: `matrix(${matrix})`, opacity: alpha })),
  )
  const dots = frame.dots.map(dotAttributes)
  writeAll(part('dots-behind'), 'path', frame.dotsBehind ? dots : [])
  writeAll(part('dots'), 'path', frame.dotsBehind ? [] : dots)
  paintArcs(drawing, part, frame.arcs)
}

const dotAttributes = ({ x, y, r, d, rot = 0, depth, opacity }: MascotDot) => ({
  d: d ?? pillPath(2 * r, 2 * r),
  transform: `translate(${hundredths(x)} ${hundredths(y)})${d ? ` rotate(${rot}) scale(100)` : ''}`,
  fill: depth === undefined ? '#f5d64a' : mixHex('#fffdf7', '#f5d64a', depth),
  opacity,
})

function paintArcs(
  drawing: SVGSVGElement,
  part: (name: string) => Element | null,
  arcs: MascotFrame['arcs'],
): void {
  const paintId = (index: number) => `${drawing.id}-arc-${index}`
  const paints = writeAll(
    part('arc-paints'),
    'linearGradient',
    arcs.map(({ grad: { stops: _, ...ends } }, index) => ({
      id: paintId(index),
      gradientUnits: 'userSpaceOnUse',
      ...ends,
    })),
  )
  arcs.forEach(({ grad: { stops } }, index) => {
    const colours = stops.map((colour, stop) => ({ offset: stop / (stops.length - 1), 'stop-color': colour }))
    writeAll(paints[index], 'stop', colours)
  })
  for (const side of ['front', 'back'] as const) {
    const strokes = arcs.map((arc, index) => ({
      d: arc[side],
      stroke: `url(#${paintId(index)})`,
      'stroke-width': hundredths(arc.width),
      opacity: arc.opacity,
    }))
    writeAll(part(side === 'front' ? 'arcs' : 'arcs-behind'), 'path', strokes)
  }
}

type Attributes = Record<string, string | number | undefined>

/** Makes a group hold one element for each set of attributes. */
function writeAll(group: Element | null | undefined, name: string, list: readonly Attributes[]): Element[] {
  if (!group) return []
  while (group.childElementCount > list.length) group.lastElementChild?.remove()
  return list.map((attributes, index) => {
    const element =
      group.children[index] ?? group.appendChild(document.createElementNS('http://www.w3.org/2000/svg', name))
    write(element, attributes)
    return element
  })
}

function write(element: Element | null, attributes: Attributes): void {
  for (const [name, value] of Object.entries(attributes)) {
    const text = `${typeof value === 'number' ? hundredths(value) : (value ?? 0)}`
    // Browsers paint anew even what stays as it is.
    if (element?.getAttribute(name) !== text) element?.setAttribute(name, text)
  }
}
