import { makeObservable, observable, observableRef } from 'mobx'
import type { ComposerFile } from '../../feed/attachments/ComposerFile.ts'
import { attachmentFileUrl } from '../../resources/attachmentFileUrl.ts'
import { event } from '../../startup/stores/event.ts'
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

/** Plays the songs of all notes, one at a time. They play on when the card that began them has left the page. */
export class MusicManagerStore {
  readonly sid = 'MusicManagerStore'
  readonly audioElement = new Audio()
  currentTrack: PlaylistTrack | null = null
  isPlaying = false
  /** Seconds of each song that has been played, by its address: many notes have a "recording.mp3". */
  readonly durations = observable.map<string, number>()
  #playlist: PlaylistTrack[] = []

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

  /** A song that is in the list already is not added twice. */
  addToPlaylist(file: PlaylistTrack['file'], metadata?: MusicMetadata, playNow = false) {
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
    this.audioElement.currentTime = seconds
  }

  #play(track: PlaylistTrack) {
    this.currentTrack = track
    this.audioElement.src = attachmentFileUrl(track.file.preview)
    void playMedia(this.audioElement)
  }

  #playNext() {
    const { currentTrack } = this
    const next = currentTrack && this.#playlist[this.#playlist.indexOf(currentTrack) + 1]
    if (next) this.#play(next)
  }
}
