import { element } from '../../sdk/element.ts'
import { assets } from '../../sdk/view.ts'
import { button } from './parts.ts'
import { t } from './texts.ts'
import { pictureOf, setPicture } from './vault.ts'

/** Pixels. Enough to read a card. */
const longestSide = 1600

/** Photos are much larger than anybody needs here. */
async function reduce(file: File): Promise<File> {
  const picture = await createImageBitmap(file)
  const scale = Math.min(1, longestSide / Math.max(picture.width, picture.height))
  const canvas = element('canvas', { width: picture.width * scale, height: picture.height * scale })
  canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/webp', 0.85))
  return blob ? new File([blob], file.name, { type: blob.type }) : file
}

interface PicturePartOptions {
  isNew: boolean
  report: (error: unknown, retry: () => void) => void
  onChange: (change: () => Promise<void>) => void
}

/** The picture of an entry, which comes after the words. Each change of it is handed to `onChange`, which runs it. */
export function picturePart(entry: { readonly id: string }, { isNew, report, onChange }: PicturePartOptions) {
  const part = element('div', { className: 'field' }, element('strong', {}, t('picture')))

  function show(address?: string) {
    const input = element('input', { type: 'file', accept: 'image/*', hidden: true })
    input.onchange = () => {
      const [file] = input.files ?? []
      if (file) onChange(() => upload(file))
    }
    const add = button(t('add-picture'), { onClick: () => input.click() })
    const remove = button(t('remove-picture'), { onClick: () => onChange(() => change(undefined)) })
    part.replaceChildren(
      element('strong', {}, t('picture')),
      address ? element('img', { src: address, alt: t('picture') }) : element('small', {}, t('picture-hint')),
      element('div', {}, address ? remove : add, input),
    )
  }

  async function upload(file: File) {
    // On a phone, the top of the page is out of sight here.
    const hint = part.querySelector('small')
    hint?.replaceChildren(t('saving'))
    try {
      const { assetId, url } = await assets.upload(await reduce(file), 'pictures')
      await change(assetId, url)
    } finally {
      hint?.replaceChildren(t('picture-hint'))
    }
  }

  async function change(assetId: string | undefined, address?: string) {
    await setPicture(entry.id, assetId)
    show(address)
  }

  async function load() {
    try {
      const assetId = await pictureOf(entry.id)
      show(assetId && (await assets.url(assetId)))
    } catch (error) {
      report(error, load)
    }
  }

  if (isNew) show()
  else void load()
  return part
}
