interface ResizeDrag {
  /** The side of the handle. */
  side: 'left' | 'right'
  /** Centred unless set. */
  align?: string
  /** Where the drag began. */
  from: number
  width: number
  /** The width of the text. */
  maximum: number
}

const minimum = 92

/** The width of a medium, in pixels, while the pointer drags one of its sides. */
export function resizedWidth({ side, align, from, width, maximum }: ResizeDrag, pointer: number): number {
  const outwards = side === 'left' ? from - pointer : pointer - from
  // A centred medium grows on both sides.
  const growth = align === 'left' || align === 'right' ? outwards : outwards * 2
  return Math.round(Math.max(Math.min(width + growth, maximum), Math.min(minimum, maximum)))
}
