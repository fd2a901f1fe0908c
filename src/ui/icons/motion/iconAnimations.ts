import { animatedDrawings } from '../drawings/animatedDrawings.ts'
import { flatDrawings } from '../drawings/flatDrawings.ts'
import { flatIconNames } from '../flatIconNames.ts'
import { animateDrawing, type IconAnimation } from './animateDrawing.ts'
import { motions } from './motions.ts'
import { draw } from './moves.ts'

const drawings = new Map(Object.entries({ ...flatDrawings, ...animatedDrawings }))
const meanings = new Map<string, string>(Object.entries(flatIconNames))

/** Animations whose drawing has another name. */
const drawingNames = new Map([
  ['quenzo', 'lightning'],
  ['notes', 'document'],
  ['ai', 'ai-flat'],
  ['resources', 'folder'],
  ['marketplace', 'billing'],
  ['ai/sparkles', 'ai-flat'],
  ['ai/write', 'write'],
  ['ai/read', 'read'],
  ['ai/search', 'search-ai'],
  ['actions/light', 'activity'],
  ['actions/pushpin', 'pin'],
  ['actions/view-grid', 'grid'],
  ['actions/view-list', 'editor-list-bullet'],
])

/** The drawing with the name of the animation, or the flat icon with that meaning. */
function drawingOf(animation: string): string | undefined {
  const name = drawingNames.get(animation) ?? animation.replace(/^(actions|waiting)\//, '')
  return drawings.has(name) ? name : meanings.get(name)
}

/** Generated from the still drawing, so that both look the same at rest. */
export function iconAnimation(name: string): IconAnimation | undefined {
  const drawing = drawingOf(name) ?? drawingOf(`actions/${name}`)
  const path = drawing && drawings.get(drawing)
  return path ? animateDrawing(path, motions[drawing] ?? [[draw()]]) : undefined
}
