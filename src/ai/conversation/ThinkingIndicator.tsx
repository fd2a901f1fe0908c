import { useEffect, useState } from 'react'
import { IconlyAnimatedIcon } from '../../ui/icons/IconlyAnimatedIcon.tsx'

const meals = ['tea', 'food', 'pizza']

/** Shows the elapsed time until an answer starts, and something to eat or drink meanwhile. */
export function ThinkingIndicator({ label = 'Thinking' }: { label?: string }) {
  const [meal] = useState(() => meals[Math.floor(Math.random() * meals.length)])
  return (
    <div className="thinking">
      <IconlyAnimatedIcon name={`waiting/${meal}`} width={16} loop playOnInteraction={false} />
      <span className="thinking-label">{label}</span>
      <time aria-hidden="true">{useElapsedLabel()}</time>
    </div>
  )
}

function useElapsedLabel(): string {
  const [elapsed, setElapsed] = useState(0)
  useEffect(() => {
    const start = performance.now()
    // Browsers call it once a second or less while the tab is in the background.
    const timer = setInterval(() => setElapsed(performance.now() - start), 100)
    return () => clearInterval(timer)
  }, [])
  return elapsedLabel(Math.floor(elapsed / 100))
}

function elapsedLabel(tenths: number): string {
  const minutes = Math.floor(tenths / 600)
  const seconds = `${((tenths % 600) / 10).toFixed(1)}s`
  return minutes > 0 ? `${minutes}m ${seconds}` : seconds
}
