import { Component, type ReactNode } from 'react'

/** Milliseconds. */
const shortestLife = 5000

interface Props {
  children: (isMountedAnew: boolean) => ReactNode
}

interface State {
  error?: unknown
  isMountedAnew: boolean
}

/** Mounts a composer anew after an error, with its draft: the whole page would fail with it. */
export class ComposerBoundary extends Component<Props, State> {
  override state: State = { isMountedAnew: false }
  #failedAt = -shortestLife

  static getDerivedStateFromError(error: unknown): Partial<State> {
    return { error }
  }

  override componentDidCatch(error: unknown) {
    const failsAgain = performance.now() - this.#failedAt < shortestLife
    this.#failedAt = performance.now()
    this.setState(() => {
      // A draft that fails each time would never stop. The page's own boundary offers to load it anew.
      if (failsAgain) throw error
      return { error: undefined, isMountedAnew: true }
    })
  }

  override render() {
    const { error, isMountedAnew } = this.state
    return error === undefined && this.props.children(isMountedAnew)
  }
}
