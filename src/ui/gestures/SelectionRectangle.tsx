import './selectionRectangle.css'
import type { Rectangle } from './drawRectangle.ts'

/** Shows what `drawRectangle` reports. It belongs inside the surface. */
export const SelectionRectangle = ({ at }: { at: Rectangle | undefined }) =>
  at && <div aria-hidden="true" className="selection-rectangle" style={{ ...at }} />
