/** An arrow beside a text, as a character. It follows the line, whichever way that runs. */
export const TextArrow = ({ to }: { to: 'start' | 'end' }) => (
  <span className="inline-block rtl:-scale-x-100">{to === 'start' ? '←' : '→'}</span>
)
