/** Stands in the place of a block while its code loads. */
export const BlockSourcePlaceholder = ({ source }: { source: string }) => (
  <pre className="source-placeholder">
    <code>{source}</code>
  </pre>
)
