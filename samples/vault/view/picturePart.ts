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
  const context = canvas.getContext('2d')
  if (context) {
    // JPEG would make transparent places black.
    context.fillStyle = 'white'
    context.fillRect(0, 0, canvas.width, canvas.height)
    context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  }
  // Not WebP: Safari would give a PNG, which takes ten times the room.
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.85))
  return blob ? new File([blob], file.name, { type: blob.type }) : file
}

interface PicturePartOptions {
  isNew: boolean
  report: (error: unknown, retry: () => void) => void
  onChange: (change: () => Promise<void>) => void
}

interface Picture {
  assetId: string
  url: string
}

/** The picture of an entry, which comes after the words. Each change of it is handed to `onChange`, which runs it. */
export function picturePart(entry: { readonly id: string }, { isNew, report, onChange }: PicturePartOptions) {
  const part = element('div', { className: 'field' }, element('strong', {}, t('picture')))

  let shown: Picture | undefined
  /** What "Undo" brings back. */
  let replaced: Picture | undefined

  function show(picture?: Picture) {
    if (shown) replaced = shown
    shown = picture
    const hadFocus = part.contains(document.activeElement)
    const input = element('input', { type: 'file', accept: 'image/*', hidden: true })
    input.onchange = () => {
      const [file] = input.files ?? []
      if (file) onChange(() => upload(file))
    }
    const add = button(t('add-picture'), { onClick: () => input.click() })
    const remove = button(t('remove-picture'), { onClick: () => onChange(() => change(undefined)) })
    const undo = button(t('undo'), { onClick: () => onChange(() => change(replaced)) })
    part.replaceChildren(
      element('strong', {}, t('picture')),
      picture
        ? element('img', { src: picture.url, alt: t('picture') })
        : element('small', {}, t('picture-hint')),
      element(
        'div',
        { className: 'field-row' },
        picture ? remove : add,
        replaced && replaced !== picture && undo,
        input,
      ),
    )
    // Keyboards would begin at the top of the page again.
    if (hadFocus) part.querySelector('button')?.focus()
  }

  async function upload(file: File) {
    // On a phone, the top of the page is out of sight here.
    const hint = part.querySelector('small')
    hint?.replaceChildren(t('saving'))
    try {
      await change(await assets.upload(await reduce(file), 'pictures'))
    } finally {
      hint?.replaceChildren(t('picture-hint'))
    }
  }

  async function change(picture?: Picture) {
    await setPicture(entry.id, picture?.assetId)
    show(picture)
  }

  async function load() {
    try {
      const assetId = await pictureOf(entry.id)
      show(assetId ? { assetId, url: await assets.url(assetId) } : undefined)
    } catch (error) {
      report(error, load)
    }
  }

  if (isNew) show()
  else void load()
  return part
}
