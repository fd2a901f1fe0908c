import { beforeAll, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { playOneSoundAtATime } from '../../platform/sounds.ts'
import { NoteAttachmentList } from '../NoteAttachmentList.tsx'
import type { StoredAttachment } from '../toEditorFiles.ts'
import '../../ui/styles.css'
import { RootStore } from '../../stores/RootStore.ts'
import { initTranslations } from '../../texts/translations.ts'
import { MusicManagerStore, playModes } from './audio/MusicManagerStore.ts'
import { playMedia } from './playMedia.ts'

beforeAll(async () => {
  playOneSoundAtATime()
  await initTranslations()
})

/** Returns the URL of a silent WAV file. */
function silence(seconds: number): string {
  const rate = 8000
  const length = seconds * rate
  const header = new DataView(new ArrayBuffer(44))
  const write = (offset: number, text: string) =>
    [...text].forEach((char, index) => {
      header.setUint8(offset + index, char.charCodeAt(0))
    })
  write(0, 'RIFF')
  header.setUint32(4, 36 + length, true)
  write(8, 'WAVEfmt ')
  header.setUint32(16, 16, true)
  header.setUint16(20, 1, true)
  header.setUint16(22, 1, true)
  header.setUint32(24, rate, true)
  header.setUint32(28, rate, true)
  header.setUint16(32, 1, true)
  header.setUint16(34, 8, true)
  write(36, 'data')
  header.setUint32(40, length, true)
  return URL.createObjectURL(new Blob([header, new Uint8Array(length).fill(128)], { type: 'audio/wav' }))
}

const sound = (name: string, more: Partial<StoredAttachment> = {}): StoredAttachment => ({
  name,
  path: silence(30),
  type: 'audio/wav',
  size: 1,
  ...more,
})

const button = (name: string) => page.getByRole('button', { name, exact: true })

test('a recording can be sought by mouse and keyboard', async () => {
  const open = vi.fn()
  const metadata = { isUserVoiceRecording: true, audioDuration: '00:30', audioDurationSeconds: 30 }
  await render(
    // biome-ignore lint/a11y: stands in for a card
    <div onClick={open}>
      <NoteAttachmentList preview files={[sound('memo.wav', { metadata })]} />
    </div>,
  )
  const place = page.getByRole('slider', { name: 'Playback position' })
  await place.click()
  // The pointer is at a whole pixel, and the middle may be between two.
  await expect.element(place).toHaveAttribute('aria-valuenow', expect.stringMatching(/^(?:49|50)$/))
  await userEvent.keyboard('{Home}{ArrowRight}')
  await expect.element(place).toHaveAttribute('aria-valuetext', '0:05')
  await button('Play').click()
  await expect.element(page.getByText('0:06')).toBeVisible()
  await button('Pause').click()
  await expect.element(button('Play')).toBeVisible()
  await expect.element(page.getByText('00:30')).toBeVisible()
  expect(open).not.toHaveBeenCalled()
})

test('one song plays at a time', async () => {
  await render(<NoteAttachmentList preview files={[sound('one.wav'), sound('two.wav')]} />)
  await button('Play · one.wav').click()
  await expect.element(button('Pause · one.wav')).toBeVisible()
  await button('Play · two.wav').click()
  await expect.element(button('Pause · two.wav')).toBeVisible()
  await expect.element(button('Play · one.wav')).toBeVisible()
  await expect.element(page.getByText('0:01 / 0:30')).toBeVisible()
  await button('Pause · two.wav').click()
  await expect.element(button('Play · two.wav')).toBeVisible()
})

test('a recording and a song end each other', async () => {
  await render(<NoteAttachmentList preview files={[sound('song.wav'), sound('my_recording_1.wav')]} />)
  await button('Play · song.wav').click()
  await expect.element(button('Pause · song.wav')).toBeVisible()
  await button('Play').click()
  await expect.element(button('Pause')).toBeVisible()
  await button('Play · song.wav').click()
  await expect.element(button('Play')).toBeVisible()
  await button('Pause · song.wav').click()
})

test('only three of many songs are shown until the list is expanded', async () => {
  const { container } = await render(
    <NoteAttachmentList preview files={['a', 'b', 'c', 'd'].map((name) => sound(`${name}.wav`))} />,
  )
  const placeholderHeight = container.querySelector('.attachment-container')?.getBoundingClientRect().height
  await expect.element(button('Play · c.wav')).toBeVisible()
  expect(container.querySelector('.attachment-container')?.getBoundingClientRect().height).toBe(
    placeholderHeight,
  )
  expect(button('Play · d.wav').query()).toBeNull()
  await button('Show all (4)').click()
  await expect.element(button('Play · d.wav')).toBeVisible()
  await button('Show less').click()
  await vi.waitFor(() => expect(button('Play · d.wav').query()).toBeNull())
})

const music = () => RootStore.Get(MusicManagerStore)

test('a song keeps playing while its card moves, and stops when no card is left', async () => {
  const files = [sound('one.wav')]
  const { rerender } = await render(<NoteAttachmentList preview files={files} />)
  await button('Play · one.wav').click()
  await rerender(<NoteAttachmentList key="elsewhere" preview files={files} />)
  await expect.element(page.getByText('0:02 / 0:30')).toBeVisible()
  await rerender(<NoteAttachmentList key="elsewhere" preview files={[sound('other.wav')]} />)
  await expect.poll(() => music().audioElement.paused).toBe(true)
})

test('a lecture goes on where people stopped listening, and begins anew after its end', async () => {
  const files = [sound('lecture.wav', { path: silence(900) }), sound('song.wav')]
  await render(<NoteAttachmentList preview files={files} />)
  await button('Play · lecture.wav').click()
  await expect.poll(() => music().duration).toBe(900)
  music().seek(500)
  await expect.poll(() => music().currentTime).toBeGreaterThanOrEqual(500)
  await button('Play · song.wav').click()
  await expect.element(page.getByText('0:01 / 0:30')).toBeVisible()
  await button('Play · lecture.wav').click()
  await expect.element(page.getByText('8:21 / 15:00')).toBeVisible()
  music().playMode = playModes.repeatOne
  music().seek(899.5)
  await expect.element(page.getByText('0:01 / 15:00')).toBeVisible()
  music().playMode = playModes.sequential
  music().clearPlaylist()
})

test('song follows song, voice recordings aside, and the list begins again', async () => {
  const short = (name: string) => sound(name, { path: silence(1) })
  await render(
    <NoteAttachmentList
      preview
      files={[short('first.wav'), sound('my_recording_1.wav'), short('last.wav')]}
    />,
  )
  music().clearPlaylist()
  await button('Play · first.wav').click()
  await expect.element(button('Pause · last.wav')).toBeVisible()
  await expect.element(button('Pause · first.wav')).toBeVisible()
  expect(music().playlist).toHaveLength(2)
  music().playMode = playModes.repeatOne
  music().removeFromPlaylist(music().currentTrack?.file.preview ?? '')
  await expect.element(button('Pause · last.wav')).toBeVisible()
  music().clearPlaylist()
  await expect.element(button('Play · last.wav')).toBeVisible()
})

test('playback after an error loads the media again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const audio = new Audio('data:audio/wav,broken')
  const tries = vi.fn()
  audio.addEventListener('loadstart', tries)
  await playMedia(audio)
  await playMedia(audio)
  expect([tries.mock.calls.length, audio.paused]).toEqual([2, true])
})

test('playback after a lost connection goes on where it was', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const broken = new Audio('data:audio/wav,broken')
  await playMedia(broken)
  const audio = new Audio(silence(30))
  await playMedia(audio)
  audio.currentTime = 20
  vi.spyOn(audio, 'error', 'get').mockReturnValueOnce(broken.error)
  await playMedia(audio)
  expect(audio.currentTime).toBeGreaterThanOrEqual(20)
  audio.pause()
})
