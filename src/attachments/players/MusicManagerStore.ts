import { makeObservable, observable, observableRef } from 'mobx'
import { event } from '../../transport/event.ts'
import { attachmentFileUrl } from '../addresses/attachmentFileUrl.ts'
import type { ComposerFile } from '../ComposerFile.ts'
import { playMedia } from './playMedia.ts'

/** What a service can tell of a song. */
export interface MusicMetadata {
  trackName?: string
  artists?: string[]
  coverUrl?: string
}

interface PlaylistTrack {
  file: Pick<ComposerFile, 'name' | 'preview'>
  metadata?: MusicMetadata
}

/** Milliseconds in which a card that only moves to another place is back on the page. */
const moveTime = 500

/** Plays the songs of all notes, one at a time, and only while the page has a card with which to stop them. */
export class MusicManagerStore {
  readonly sid = 'MusicManagerStore'
  readonly audioElement = new Audio()
  currentTrack: PlaylistTrack | null = null
  isPlaying = false
  /** Seconds of each song that has been played, by its address: many notes have a "recording.mp3". */
  readonly durations = observable.map<string, number>()
  #playlist: PlaylistTrack[] = []
  /** The addresses of the songs of each list on the page. */
  readonly #shown = new Set<readonly string[]>()

  constructor() {
    makeObservable(this, { currentTrack: observableRef, isPlaying: observable })
    const { audioElement } = this
    const follow = () => {
      this.isPlaying = !audioElement.paused
    }
    audioElement.addEventListener('play', follow)
    audioElement.addEventListener('pause', follow)
    audioElement.addEventListener('durationchange', () => {
      const { currentTrack } = this
      if (currentTrack && Number.isFinite(audioElement.duration)) {
        this.durations.set(currentTrack.file.preview, audioElement.duration)
      }
    })
    audioElement.addEventListener('ended', () => this.#playNext())
    // The sign-in screen has nothing with which the next user could stop it.
    event.on('user:signout', () => {
      audioElement.pause()
      this.currentTrack = null
      this.#playlist = []
    })
  }

  isCurrent({ preview }: PlaylistTrack['file']): boolean {
    return this.currentTrack?.file.preview === preview
  }

  /** Tells of songs whose cards are on the page, until the answer is called. */
  showSongs(previews: readonly string[]): () => void {
    this.#shown.add(previews)
    return () => {
      this.#shown.delete(previews)
      if (this.audioElement.paused) return
      window.setTimeout(() => {
        if (this.currentTrack && !this.#isShown(this.currentTrack)) this.audioElement.pause()
      }, moveTime)
    }
  }

  /** A song that is in the list already is not added twice. One that plays now begins a new list. */
  addToPlaylist(file: PlaylistTrack['file'], metadata?: MusicMetadata, playNow = false) {
    if (playNow) this.#playlist = []
    let track = this.#playlist.find((other) => other.file.preview === file.preview)
    if (!track) {
      track = { file, metadata }
      this.#playlist.push(track)
    }
    if (playNow || !this.currentTrack) this.#play(track)
  }

  togglePlay() {
    if (this.audioElement.paused) void playMedia(this.audioElement)
    else this.audioElement.pause()
  }

  seek(seconds: number) {
    if (Number.isFinite(this.audioElement.duration)) this.audioElement.currentTime = seconds
  }

  #isShown({ file }: PlaylistTrack): boolean {
    return [...this.#shown].some((previews) => previews.includes(file.preview))
  }

  #play(track: PlaylistTrack) {
    this.currentTrack = track
    this.audioElement.src = attachmentFileUrl(track.file.preview)
    void playMedia(this.audioElement)
  }

  #playNext() {
    const { currentTrack } = this
    const following = currentTrack ? this.#playlist.slice(this.#playlist.indexOf(currentTrack) + 1) : []
    const next = following.find((track) => this.#isShown(track))
    if (next) this.#play(next)
  }
}
