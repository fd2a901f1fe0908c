import type { ReactNode } from 'react'

/**
 * Around a form field inside the text. With `data-slate-editor`, the framework takes it for another editor. Otherwise it
 * would move the caret from the field to the text around it.
 */
export const FieldInText = ({ children }: { children: ReactNode }) => (
  <div data-slate-editor className="field-in-text">
    {children}
  </div>
)
