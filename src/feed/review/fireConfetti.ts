import { prefersReducedMotion } from '../../platform/prefersReducedMotion.ts'

const particles = 100
const spread = 70
const colours = ['#26ccff', '#a25afd', '#ff5e7e', '#88ff5a', '#fcff42', '#ffa62d', '#ff36ff']

/** A single burst of confetti. Does nothing if people prefer reduced motion. */
export function fireConfetti(isWide: boolean) {
  if (prefersReducedMotion()) return
  const layer = document.createElement('div')
  layer.setAttribute('aria-hidden', 'true')
  layer.style.cssText = 'position:fixed;inset:0;overflow:hidden;pointer-events:none;z-index:var(--z-lifted)'
  document.body.append(layer)
  const runs = Array.from({ length: particles }, (_, index) => {
    const piece = document.createElement('i')
    const colour = colours[index % colours.length]
    piece.style.cssText = `position:absolute;left:${isWide ? 60 : 50}%;top:60%;width:8px;height:8px;background:${colour}`
    layer.append(piece)
    const angle = ((-90 + (Math.random() - 0.5) * spread) * Math.PI) / 180
    const distance = window.innerHeight * (0.25 + Math.random() * 0.4)
    const [x, y] = [Math.cos(angle) * distance, Math.sin(angle) * distance]
    const turn = Math.random() * 720
    return piece.animate(
      [
        { transform: 'none', opacity: 1, easing: 'cubic-bezier(0.1, 0.8, 0.4, 1)' },
        {
          transform: `translate(${x}px, ${y}px) rotate(${turn}deg)`,
          opacity: 1,
          offset: 0.4,
          easing: 'ease-in',
        },
        {
          transform: `translate(${x * 1.4}px, ${y + window.innerHeight / 2}px) rotate(${turn * 2}deg)`,
          opacity: 0,
        },
      ],
      { duration: 2400 + Math.random() * 800, fill: 'forwards' },
    ).finished
  })
  void Promise.allSettled(runs).then(() => layer.remove())
}
