import type { Ref } from 'react'

/** Stands in the place of a block while its code loads. */
export const BlockSourcePlaceholder = ({ ref, source }: { ref?: Ref<HTMLPreElement>; source: string }) => (
  <pre ref={ref} className="source-placeholder">
    <code>{source}</code>
  </pre>
)
