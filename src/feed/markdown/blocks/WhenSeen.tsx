import { type ReactNode, useEffect, useRef, useState } from 'react'

interface WhenSeenProps {
  placeholder: ReactNode
  children: ReactNode
}

/** Shows its content from the moment on at which somebody could see it. The end of a folded note may never load. */
export function WhenSeen({ placeholder, children }: WhenSeenProps) {
  const frame = useRef<HTMLDivElement>(null)
  const [isSeen, setSeen] = useState(false)
  useEffect(() => {
    if (!frame.current) return
    const observer = new IntersectionObserver((entries) => {
      if (entries.some(({ isIntersecting }) => isIntersecting)) setSeen(true)
    })
    observer.observe(frame.current)
    return () => observer.disconnect()
  }, [])
  return isSeen ? children : <div ref={frame}>{placeholder}</div>
}
