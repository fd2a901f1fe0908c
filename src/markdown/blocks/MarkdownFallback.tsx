/** The source of what could not be shown. */
export const MarkdownFallback = ({ source }: { source: string }) => (
  <pre data-markdown-feature-fallback="">{source}</pre>
)
