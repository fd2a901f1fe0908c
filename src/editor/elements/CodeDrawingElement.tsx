import type { CodeDrawing } from '../document.ts'
import type { ElementProps } from '../surface/ElementProps.ts'

/** A drawing by its source. */
export const CodeDrawingElement = ({ attributes, element, children }: ElementProps<CodeDrawing>) => (
  <div {...attributes} className="code-block">
    <pre contentEditable={false}>
      <code>{element.data.code}</code>
    </pre>
    {children}
  </div>
)
