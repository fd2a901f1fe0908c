import { Component, type ReactNode } from 'react'

interface Props {
  /** Another value means another text, which is worth another try. */
  resetKey: string
  fallback: ReactNode
  children: ReactNode
}

/** Keeps what cannot be shown from taking more off the screen than itself. */
export class MarkdownErrorBoundary extends Component<Props, { hasFailed: boolean }> {
  override state = { hasFailed: false }

  static getDerivedStateFromError() {
    return { hasFailed: true }
  }

  override componentDidCatch(error: unknown) {
    console.error('[markdown-render] Feature render failed; showing source fallback.', error)
  }

  override componentDidUpdate({ resetKey }: Props) {
    if (this.state.hasFailed && resetKey !== this.props.resetKey) this.setState({ hasFailed: false })
  }

  override render() {
    return this.state.hasFailed ? this.props.fallback : this.props.children
  }
}
