import { withoutLayouts } from '../../../markdown/text/withoutLayouts.ts'
import type { EditorDocument } from '../../document/document.ts'
import { serializeMarkdown } from './serializeMarkdown.ts'

/** Markdown for programs and models that don't know the comments about the looks of blocks. */
export const serializeWithoutLooks = (document: EditorDocument): string =>
  withoutLayouts(serializeMarkdown(document))
