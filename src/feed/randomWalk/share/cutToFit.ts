/**
 * Shortens the text of a card that is too long for a picture in this browser: it then ends after a whole block, with an
 * ellipsis. Returns a function that restores the text.
 */
export function cutToFit(card: HTMLElement, scale: number): () => void {
  const height = drawableHeight(card.offsetWidth * scale, card.offsetHeight * scale) / scale
  const text = card.querySelector('.markdown-body.content')
  if (height >= card.offsetHeight || !text) return () => {}

  const blocks = [...text.children]
  const end = document.createElement('p')
  end.textContent = '…'
  text.append(end)
  // Differs from 1 where a small screen shows the card smaller.
  const unit = card.getBoundingClientRect().height / card.offsetHeight
  const limit = end.getBoundingClientRect().top - (card.offsetHeight - height) * unit
  const cut = blocks.filter((block) => block.getBoundingClientRect().bottom > limit)
  if (cut.length === blocks.length) {
    clampFirst(cut, limit, unit)
    end.remove()
  }
  for (const block of cut) block.setAttribute('data-cut', '')

  return () => {
    end.remove()
    for (const block of blocks) {
      block.removeAttribute('data-cut')
      if (block instanceof HTMLElement) block.style.removeProperty('--lines')
    }
  }
}

/** Not even one block fits: the first one ends after a line. */
function clampFirst(cut: Element[], limit: number, unit: number) {
  const first = cut.shift()
  if (!(first instanceof HTMLElement)) return
  const room = limit - first.getBoundingClientRect().top
  const lineHeight = Number.parseFloat(getComputedStyle(first).lineHeight) * unit
  first.style.setProperty('--lines', String(Math.floor(room / lineHeight)))
}

/**
 * The greatest height up to the wanted one that a canvas can have. Browsers limit both the height and the area; the
 * narrow canvas finds the first limit without the memory of a whole picture.
 */
function drawableHeight(width: number, wanted: number): number {
  let height = wanted
  for (const tried of [1, width]) {
    while (height > 1000 && !canDraw(tried, height)) height = Math.floor(height * 0.95)
  }
  return height
}

/** A canvas that is too large stays empty, without an error. */
function canDraw(width: number, height: number): boolean {
  const canvas = document.createElement('canvas')
  canvas.width = width
  canvas.height = height
  const context = canvas.getContext('2d')
  context?.fillRect(width - 1, height - 1, 1, 1)
  try {
    return context?.getImageData(width - 1, height - 1, 1, 1).data[3] === 255
  } catch {
    return false
  } finally {
    // Some phones keep its memory until the next garbage collection.
    canvas.width = 0
  }
}
