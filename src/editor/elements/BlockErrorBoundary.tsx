/*
 * Renders a block's children until one of them throws, then shows an alert box with the block's
 * type, an error id and its plain text. The first failure is logged and tried once more from a
 * timer, since some errors are gone by the next render. A second failure leaves the box in place
 * until `resetKey` changes, which also grants a new retry.
 */
import { ElementApi, NodeApi, type RenderElementProps, type TElement } from 'platejs'
import { Component, type ReactNode } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { blockErrorId } from './blockErrorId.ts'

interface Props {
  attributes: RenderElementProps['attributes']
  element: TElement
  /** Another value means that the block has changed, so that it is worth another try. */
  resetKey: unknown
  children: ReactNode
}

interface State {
  /**
   * While this is unset, the children are rendered. Both ways out of the error state work by
   * clearing it.
   */
  errorId?: string
  retryCount: 0 | 1
}

const describe = (error: unknown) =>
  error instanceof Error ? `${error.name}:${error.message}` : String(error)

const typeOf = ({ type }: TElement) => type || 'unknown'

/** Keeps one broken block from taking the whole note off the screen. */
export class BlockErrorBoundary extends Component<Props, State> {
  override state: State = { retryCount: 0 }
  private retry: number | undefined

  static getDerivedStateFromError(error: unknown): Partial<State> {
    return { errorId: blockErrorId(describe(error)) }
  }

  override componentDidUpdate(before: Props, { errorId }: State) {
    // Only an error that was there before this change: the change itself may just have brought a new one.
    if (errorId && this.state.errorId && before.resetKey !== this.props.resetKey) {
      // Setting the count back to 0 gives the changed block its own automatic retry.
      this.setState({ errorId: undefined, retryCount: 0 })
    }
  }

  override componentDidCatch(error: unknown) {
    const { element } = this.props
    console.error(
      `[editor-block:${blockErrorId(describe(error))}] Failed to render ${typeOf(element)}.`,
      error,
    )
    // Without this limit, a block that fails every time would be rendered and logged in an endless
    // loop.
    if (this.state.retryCount > 0) return
    this.retry = window.setTimeout(() => this.setState({ errorId: undefined, retryCount: 1 }))
  }

  override componentWillUnmount() {
    // A retry still waiting must not set state on a boundary that is gone.
    window.clearTimeout(this.retry)
  }

  override render() {
    const { attributes, element, children } = this.props
    const { errorId } = this.state
    if (!errorId) return children
    return <BrokenBlock attributes={attributes} element={element} errorId={errorId} />
  }
}

/**
 * Runs while the fallback itself renders, where an exception would get past this boundary. A
 * malformed element therefore gives an empty string, and the box appears without text. Long blocks
 * are cut to 500 characters.
 */
function plainText(element: TElement): string {
  try {
    return ElementApi.isElement(element) ? NodeApi.string(element).trim().slice(0, 500) : ''
  } catch {
    return ''
  }
}

function BrokenBlock({
  attributes,
  element,
  errorId,
}: Pick<Props, 'attributes' | 'element'> & { errorId: string }) {
  const { t } = useTranslation()
  const text = plainText(element)
  return (
    <div
      {...attributes}
      contentEditable={false}
      role="alert"
      data-editor-block-error={errorId}
      className="broken-block"
    >
      <p>
        {t('editor-block-render-error', 'This block could not be displayed.')}{' '}
        <code>{`${typeOf(element)} · ${errorId}`}</code>
      </p>
      {text && <pre className="broken-text">{text}</pre>}
    </div>
  )
}
