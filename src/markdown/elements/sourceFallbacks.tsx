import { Component, type ReactNode, type Ref } from 'react'

/** Shows the source of a block while its code loads. */
export const BlockSourcePlaceholder = ({ ref, source }: { ref?: Ref<HTMLPreElement>; source: string }) => (
  // biome-ignore lint/a11y/noNoninteractiveTabindex: in Safari, the arrow keys scroll only what has the focus
  <pre ref={ref} tabIndex={0} className="source-placeholder">
    <code>{source}</code>
  </pre>
)

/** Shows the source of a block or note that could not be rendered. */
export const MarkdownFallback = ({ source }: { source: string }) => (
  <pre data-markdown-feature-fallback="">{source}</pre>
)

interface MarkdownErrorBoundaryProps {
  /** A new value means new content and retries the rendering. */
  resetKey: string
  fallback: ReactNode
  children: ReactNode
}

export class MarkdownErrorBoundary extends Component<MarkdownErrorBoundaryProps, { hasFailed: boolean }> {
  override state = { hasFailed: false }

  static getDerivedStateFromError() {
    return { hasFailed: true }
  }

  override componentDidCatch(error: unknown) {
    console.error('[markdown-render] Feature render failed; showing source fallback.', error)
  }

  override componentDidUpdate({ resetKey }: MarkdownErrorBoundaryProps) {
    if (this.state.hasFailed && resetKey !== this.props.resetKey) this.setState({ hasFailed: false })
  }

  override render() {
    return this.state.hasFailed ? this.props.fallback : this.props.children
  }
}
