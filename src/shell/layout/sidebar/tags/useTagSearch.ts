import { useEffect, useEffectEvent, useRef, useState } from 'react'

/** As long as the field takes to go: until then the tags stay where the closing press finds them. */
const clearingDelay = 220

/** The search of the tags: whether its field is open, and what stands in it. */
export function useTagSearch() {
  const header = useRef<HTMLDivElement>(null)
  const [isOpen, setOpen] = useState(false)
  const [text, setText] = useState('')
  const clearing = useRef<ReturnType<typeof setTimeout>>(undefined)

  function change(open: boolean) {
    clearTimeout(clearing.current)
    setOpen(open)
    if (!open) clearing.current = setTimeout(() => setText(''), clearingDelay)
  }

  const onPress = useEffectEvent(({ target }: PointerEvent) => {
    if (isOpen && target instanceof Node && !header.current?.contains(target)) change(false)
  })
  useEffect(() => {
    const press = (event: PointerEvent) => onPress(event)
    document.addEventListener('pointerdown', press)
    return () => {
      document.removeEventListener('pointerdown', press)
      clearTimeout(clearing.current)
    }
  }, [])

  return { header, isOpen, text, setText, change }
}
