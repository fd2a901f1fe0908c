import type { CSSProperties } from 'react'

/** Travel in percent, rotation in degrees, delay in milliseconds. */
const tapParticles = [
  { shape: '♥', x: -42, y: -30, rotation: -22, colour: '#F07F9B', delay: 0 },
  { shape: '★', x: -24, y: -48, rotation: -14, colour: '#F5B942', delay: 18 },
  { shape: '●', x: -9, y: -34, rotation: 0, colour: '#75CDB1', delay: 42 },
  { shape: '✦', x: 10, y: -52, rotation: 18, colour: '#9D8AE8', delay: 8 },
  { shape: '◆', x: 26, y: -36, rotation: 34, colour: '#62B9E8', delay: 34 },
  { shape: '♥', x: 43, y: -45, rotation: 26, colour: '#EE91C2', delay: 54 },
]

/** A particle that flies up on a tap. Its shape changes with each tap, and the side alternates. */
export function TapBurst({ sequence }: { sequence: number }) {
  const particle = tapParticles[(sequence - 1) % tapParticles.length]
  if (!particle) return null
  const side = sequence % 2 === 0 ? -1 : 1
  const style = {
    '--tap-x': `${particle.x * side}%`,
    '--tap-y': `${particle.y}%`,
    '--tap-rotate': `${particle.rotation * side}deg`,
    '--tap-color': particle.colour,
    '--tap-delay': `${particle.delay}ms`,
  } as CSSProperties
  return (
    <span className="companion-tap-burst" aria-hidden>
      <span className="companion-tap-particle" style={style}>
        {particle.shape}
      </span>
    </span>
  )
}
