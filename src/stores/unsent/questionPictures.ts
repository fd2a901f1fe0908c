import { compareStructural, reaction } from 'mobx'
import { dataUrl } from '../../platform/dataUrl.ts'
import { randomUuid } from '../../platform/randomUuid.ts'
import { sleep } from '../../platform/sleep.ts'
import { translations } from '../../texts/translations.ts'
import { noteDisplayTitle } from '../../transport/notes/noteDisplayTitle.ts'
import type { ReferencedNote } from '../ai/buildReferenceNotesPrompt.ts'
import type { PendingChatImage } from '../ai/ComposerInputs.ts'
import { RootStore } from '../RootStore.ts'
import { ToastPlugin } from '../toasts/Toast.ts'
import { type Attached, type MessageDraft, messageDrafts, pictureIds } from './messageDrafts.ts'
import { forQuestions, type WaitingFile, waitingFiles } from './waitingFiles.ts'

/** Those of this window's unsent questions. The device keeps them under their ids, since they are too large for its drafts. */
let pictures: PendingChatImage[] = []

export function keepPicture(picture: PendingChatImage, content: File) {
  const { id, name, mediaType: type } = picture
  pictures = [...pictures, picture]
  waitingFiles.add({ id, noteId: forQuestions, file: new File([content], name, { type }) })
}

/** The ids of those that the device could not read. The composer's draft keeps them for the next visit. */
export const unreadPictures: string[] = []

/** Milliseconds. Words must not wait for ever until their pictures are read. */
const patience = 2000

/**
 * Reads the pictures of drafts from the device. Await it before anything shows these drafts. After `late` they do without, since
 * nobody would add what comes then.
 */
export async function loadPictures(
  drafts: readonly MessageDraft[],
  late: Promise<undefined> = sleep(patience),
) {
  const ids = pictureIds(drafts)
  const loaded = await Promise.race([readPictures(ids), late]).catch((error) =>
    console.warn('The pictures of a question were not read from the device:', error),
  )
  if (loaded) {
    pictures = [...pictures, ...loaded]
    return
  }
  unreadPictures.push(...ids)
  RootStore.Get(ToastPlugin).lastingError(translations.t('question-pictures-unread'))
}

async function readPictures(ids: readonly string[]): Promise<PendingChatImage[]> {
  const read = async ({ id, file }: WaitingFile) => ({
    id,
    name: file.name,
    mediaType: file.type,
    url: await dataUrl(file),
  })
  return Promise.all((await waitingFiles.read(ids)).map(read))
}

/** Each with an id of its own: the same picture is kept only once, and may be there twice. */
export const picturesOf = ({ pictures: ids = [] }: Attached) =>
  ids
    .flatMap((id) => pictures.filter((picture) => picture.id === id))
    .map((picture) => ({ ...picture, id: randomUuid() }))

interface Extras {
  images: readonly { url: string }[]
  notes: readonly ReferencedNote[]
}

/** What a draft stores of the pictures and notes of its questions. The texts of notes are read when they are sent. */
export const attachedTo = (...questions: (Extras | undefined)[]): Required<Attached> => ({
  pictures: questions
    .flatMap((question) => question?.images ?? [])
    .flatMap(({ url }) => pictures.find((picture) => picture.url === url)?.id ?? []),
  notes: questions
    .flatMap((question) => question?.notes ?? [])
    .map((note) => ({ id: note.id, title: noteDisplayTitle(note, '') })),
})

reaction(
  () => pictureIds(messageDrafts.list),
  (ids) => {
    for (const { id } of pictures) if (!ids.includes(id)) void waitingFiles.remove(id)
    pictures = pictures.filter(({ id }) => ids.includes(id))
  },
  // A question that is sent leaves the draft of the composer before it is in that of its conversation.
  { delay: 1, equals: compareStructural },
)
