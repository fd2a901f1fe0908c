/*
 * Wraps a stretch of code in the class its decoration carries.
 */
import type { TText } from 'platejs'
import type { ReactNode } from 'react'

export const CodeSyntaxLeaf = ({ leaf, children }: { leaf: TText; children: ReactNode }) => (
  <span className={String(leaf.className)}>{children}</span>
)
