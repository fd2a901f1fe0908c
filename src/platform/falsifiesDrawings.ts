/** Some browsers return noise for what a page has drawn, so that it can't recognize them. */
export function falsifiesDrawings(): boolean {
  const context = document.createElement('canvas').getContext('2d', { alpha: false })
  if (!context) return false
  context.fillStyle = '#123456'
  context.fillRect(0, 0, 1, 1)
  return context.getImageData(0, 0, 1, 1).data.slice(0, 3).join() !== '18,52,86'
}
