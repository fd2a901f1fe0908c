import { useEffect, useState } from 'react'
import { event } from '../../transport/event.ts'
import { onDemand } from '../../ui/onDemand.tsx'

const AiWritePop = onDemand(async () => (await import('./AiWritePop.tsx')).AiWritePop)

/** Opens the AI writing panel. Its code loads on first use. */
export function AiWriteHost() {
  const [rect, setRect] = useState<DOMRect>()
  const [show, setShow] = useState(false)
  useEffect(() => {
    const open = (place: { rect: DOMRect }) => {
      setRect(place.rect)
      setShow(true)
    }
    const hide = () => setShow(false)
    event.on('aiwrite:update', open)
    event.on('aiwrite:hidden', hide)
    event.on('aiwrite:ended', hide)
    return () => {
      event.off('aiwrite:update', open)
      event.off('aiwrite:hidden', hide)
      event.off('aiwrite:ended', hide)
    }
  }, [])
  return (
    rect && (
      <AiWritePop
        rect={rect}
        show={show}
        onHide={() => setShow(false)}
        isOpen={show}
        onOpenChange={setShow}
      />
    )
  )
}
