import { useEditorRef } from 'platejs/react'
import { useCallback, useEffect, useRef, useState } from 'react'
import { onDemand } from '../../../ui/onDemand.tsx'

const Tooltip = onDemand(
  async () => (await import('../../../ui/controls/floating/Tooltip.tsx')).ControlledTooltip,
)

const openingDelay = 300
/** The pointer can move onto the card meanwhile. */
const closingDelay = 100

/** Shows where the link under the pointer leads. One serves all links of the editor, and it loads nothing. */
export function LinkPreview() {
  const editor = useEditorRef()
  const [link, setLink] = useState<HTMLAnchorElement>()
  const timer = useRef<number>(undefined)
  const show = useCallback((next?: HTMLAnchorElement) => {
    window.clearTimeout(timer.current)
    timer.current = window.setTimeout(() => setLink(next), next ? openingDelay : closingDelay)
  }, [])
  useEffect(() => {
    const surface = editor.api.toDOMNode(editor)
    const controller = new AbortController()
    const { signal } = controller
    const follow = ({ target, pointerType }: PointerEvent) => {
      const over = target instanceof Element && target.closest<HTMLAnchorElement>('a[data-slate-node][href]')
      // A finger would cover the card.
      show(over && pointerType !== 'touch' ? over : undefined)
    }
    surface?.addEventListener('pointerover', follow, { signal })
    for (const end of ['pointerleave', 'pointerdown', 'keydown'] as const) {
      surface?.addEventListener(end, () => show(), { signal })
    }
    return () => {
      controller.abort()
      window.clearTimeout(timer.current)
    }
  }, [editor, show])
  if (!link) return null
  return (
    <Tooltip
      anchor={() => link}
      isOpen
      onOpenChange={(isOpen) => show(isOpen ? link : undefined)}
      className="link-preview"
    >
      {link.href}
    </Tooltip>
  )
}
