import { makeObservable, observable, observableRef } from 'mobx'
import { event } from '../../../transport/event.ts'
import type { ComposerFile } from '../../ComposerFile.ts'
import { attachmentFileUrl } from '../../fileUrls.ts'
import { playMedia } from '../playMedia.ts'

/** Metadata of a song from the service. */
export interface MusicMetadata {
  trackName?: string
  artists?: string[]
  coverUrl?: string
}

interface PlaylistTrack {
  file: Pick<ComposerFile, 'name' | 'preview'>
  metadata?: MusicMetadata
}

/** In milliseconds. A card that is only moved in the list mounts again within this time. */
const remountTime = 500

/** Plays the songs of all notes, one at a time. Playback stops when no card is left that could pause it. */
export class MusicManagerStore {
  readonly sid = 'MusicManagerStore'
  readonly audioElement = new Audio()
  currentTrack: PlaylistTrack | null = null
  isPlaying = false
  /** In seconds, for each song that has been played. By URL, since names such as "recording.mp3" are not unique. */
  readonly durations = observable.map<string, number>()
  #playlist: PlaylistTrack[] = []
  /** The song URLs of each mounted list. */
  readonly #mounted = new Set<readonly string[]>()

  constructor() {
    makeObservable(this, { currentTrack: observableRef, isPlaying: observable })
    const { audioElement } = this
    const updateState = () => {
      this.isPlaying = !audioElement.paused
    }
    audioElement.addEventListener('play', updateState)
    audioElement.addEventListener('pause', updateState)
    audioElement.addEventListener('durationchange', () => {
      const { currentTrack } = this
      if (currentTrack && Number.isFinite(audioElement.duration)) {
        this.durations.set(currentTrack.file.preview, audioElement.duration)
      }
    })
    audioElement.addEventListener('ended', () => this.#playNext())
    // The sign-in screen has no control to stop the music.
    event.on('user:signout', () => {
      audioElement.pause()
      this.currentTrack = null
      this.#playlist = []
    })
  }

  isCurrent({ preview }: PlaylistTrack['file']): boolean {
    return this.currentTrack?.file.preview === preview
  }

  /** Registers the songs of a mounted list. Returns a cleanup function. */
  registerSongs(previews: readonly string[]): () => void {
    this.#mounted.add(previews)
    return () => {
      this.#mounted.delete(previews)
      if (this.audioElement.paused) return
      window.setTimeout(() => {
        if (this.currentTrack && !this.#isMounted(this.currentTrack)) this.audioElement.pause()
      }, remountTime)
    }
  }

  /** Adds a song unless the playlist already contains it. `playNow` starts a new playlist. */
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

  #isMounted({ file }: PlaylistTrack): boolean {
    return [...this.#mounted].some((previews) => previews.includes(file.preview))
  }

  #play(track: PlaylistTrack) {
    this.currentTrack = track
    this.audioElement.src = attachmentFileUrl(track.file.preview)
    void playMedia(this.audioElement)
  }

  #playNext() {
    const { currentTrack } = this
    const following = currentTrack ? this.#playlist.slice(this.#playlist.indexOf(currentTrack) + 1) : []
    const next = following.find((track) => this.#isMounted(track))
    if (next) this.#play(next)
  }
}
