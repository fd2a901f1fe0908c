/** Returns a canvas as a picture file. Rejects if it is too large for the browser. */
export async function encode(canvas: HTMLCanvasElement, type: string): Promise<Blob> {
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type))
  if (!blob) throw new Error('The picture is too large')
  return blob
}
