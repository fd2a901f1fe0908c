import type { Descendant } from 'platejs'
import { type Alignment, alignments } from '../../contracts/notes/blockLayout.ts'

/** Media store their alignment in their tag. */
export const canBeAligned = ({ type }: Descendant): boolean => /^(?:p|h[1-6])$/.test(String(type))

export const alignmentOf = (block?: Descendant): Alignment | undefined =>
  block && canBeAligned(block) ? alignments.find((known) => known === block.align) : undefined
