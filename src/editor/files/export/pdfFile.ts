import type { DrawnNote } from './drawNote.ts'
import { encode } from './encode.ts'

/** Readers cut longer pages. Larger units make room for more. */
const longestSide = 14_400

/**
 * A PDF document with one page, which a picture fills. The compressed pixels of PNG and JPEG files are valid in PDF as they
 * are: decoding and packing them again would take seconds and a gigabyte of memory for a long note.
 */
export async function pdfFile({ canvas, width, height }: DrawnNote): Promise<Blob> {
  const unit = Math.max(1, width / longestSide, height / longestSide)
  const [w, h] = [width / unit, height / unit].map((side) => side.toFixed(3))
  const drawing = `${w} 0 0 ${h} 0 0 cm /Picture Do`
  const { pixels, filter } = await pixelsOf(canvas)
  return joinObjects([
    ['<< /Type /Catalog /Pages 2 0 R >>'],
    ['<< /Type /Pages /Kids [3 0 R] /Count 1 >>'],
    [
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 ${w} ${h}] /UserUnit ${unit.toFixed(4)} /Contents 4 0 R /Resources << /XObject << /Picture 5 0 R >> >> >>`,
    ],
    [`<< /Length ${drawing.length} >>\nstream\n${drawing}\nendstream`],
    [
      `<< /Type /XObject /Subtype /Image /Width ${canvas.width} /Height ${canvas.height} /ColorSpace /DeviceRGB /BitsPerComponent 8 ${filter} /Length ${pixels.size} >>\nstream\n`,
      pixels,
      '\nendstream',
    ],
  ])
}

/** Writes the objects with the table of their positions, by which readers find them. */
function joinObjects(objects: (string | Blob)[][]): Blob {
  const parts: Blob[] = [new Blob(['%PDF-1.7\n'])]
  const length = () => parts.reduce((sum, { size }) => sum + size, 0)
  const positions = objects.map((content, index) => {
    const position = length()
    parts.push(new Blob([`${index + 1} 0 obj\n`, ...content, '\nendobj\n']))
    return `${String(position).padStart(10, '0')} 00000 n \n`
  })
  const count = objects.length + 1
  const table = `xref\n0 ${count}\n0000000000 65535 f \n${positions.join('')}`
  const end = `trailer\n<< /Size ${count} /Root 1 0 R >>\nstartxref\n${length()}\n%%EOF`
  return new Blob([...parts, table, end], { type: 'application/pdf' })
}

interface Pixels {
  pixels: Blob
  filter: string
}

async function pixelsOf(canvas: HTMLCanvasElement): Promise<Pixels> {
  const png = await encode(canvas, 'image/png')
  const header = new DataView(await png.slice(0, 33).arrayBuffer())
  const hasAlpha = header.getUint8(25) !== 2
  // Some browsers store an alpha channel, which the pixels of a PDF can't have.
  if (hasAlpha) return { pixels: await encode(canvas, 'image/jpeg'), filter: '/Filter /DCTDecode' }
  return {
    pixels: await pngData(png),
    filter: `/Filter /FlateDecode /DecodeParms << /Predictor 15 /Colors 3 /BitsPerComponent 8 /Columns ${canvas.width} >>`,
  }
}

/** The data of a PNG file without its frame: each chunk has its length and type before it, and a checksum behind. */
async function pngData(png: Blob): Promise<Blob> {
  const bytes = await png.arrayBuffer()
  const view = new DataView(bytes)
  const data: ArrayBuffer[] = []
  for (let start = 8; start < bytes.byteLength; start += view.getUint32(start) + 12) {
    const isData = view.getUint32(start + 4) === 0x49444154
    if (isData) data.push(bytes.slice(start + 8, start + 8 + view.getUint32(start)))
  }
  return new Blob(data)
}
