interface GeneratedAvatarProps {
  /** The same name always gets the same face. */
  name: string
  /** In pixels. */
  size: number
}

function hashOf(name: string): number {
  let hash = 7
  for (const letter of name) hash = (Math.imul(hash, 31) + (letter.codePointAt(0) ?? 0)) >>> 0
  return hash
}

/** A small face in two colours, for people without a picture. */
export function GeneratedAvatar({ name, size }: GeneratedAvatarProps) {
  const hash = hashOf(name)
  const part = (shift: number, count: number) => (hash >>> shift) % count
  const hue = part(0, 12) * 30
  const [tilt, lift] = [part(4, 40) - 20, part(8, 5) - 2]
  const isSmiling = part(12, 3) > 0
  return (
    <svg
      viewBox="0 0 36 36"
      width={size}
      height={size}
      aria-hidden="true"
      className="shrink-0 rounded-full"
      style={{ background: `hsl(${hue} 55% 72%)` }}
    >
      <g transform={`rotate(${tilt} 18 18) translate(${part(16, 7) - 3} ${lift + 5})`}>
        <rect width="36" height="40" rx={part(20, 2) ? 18 : 9} fill={`hsl(${(hue + 150) % 360} 50% 86%)`} />
        <g fill="none" stroke="#2a2622" strokeWidth="2" strokeLinecap="round">
          <path d="M13 14v2M23 14v2" />
          <path d={isSmiling ? 'M14 21q4 3.5 8 0' : 'M15 22h6'} />
        </g>
      </g>
    </svg>
  )
}
