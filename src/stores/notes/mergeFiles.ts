import type { DraftAttachment } from './noteDrafts.ts'

/** Lists of files in a row, each file once: where it came first, as it was named last. */
export function mergeFiles(...lists: readonly (readonly DraftAttachment[])[]): DraftAttachment[] {
  const files = new Map<string, DraftAttachment>()
  for (const file of lists.flat()) files.set(file.attachmentId ?? file.path, file)
  return [...files.values()]
}
