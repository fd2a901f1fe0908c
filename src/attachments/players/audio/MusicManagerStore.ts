import { action, computed, makeObservable, observable, observableRef } from 'mobx'
import type { TrackMetadata } from '../../../contracts/music/trackMetadata.ts'
import { event } from '../../../transport/event.ts'
import type { ComposerFile } from '../../ComposerFile.ts'
import { attachmentFileUrl } from '../../fileUrls.ts'
import { playMedia } from '../playMedia.ts'

type SongFile = Pick<ComposerFile, 'name' | 'preview'>

export interface PlaylistTrack {
  file: SongFile
  metadata?: TrackMetadata
  /** In milliseconds. */
  addedAt: number
}

export const playModes = { sequential: 0, repeatOne: 1, shuffle: 2 } as const
export type PlayMode = (typeof playModes)[keyof typeof playModes]

/** Songs of two notes may have the same name, so their address tells them apart. */
const trackKey = ({ preview, name }: SongFile) => preview || name

/** In milliseconds. A card that is only moved in the list mounts again within this time. */
const remountTime = 500

/** In seconds. A song begins anew, but in a lecture or a talk nobody finds the place again where they stopped listening. */
const longRecording = 10 * 60

/** Plays the songs of all notes, one at a time and in one playlist, while people move between pages. */
export class MusicManagerStore {
  readonly sid = 'MusicManagerStore'
  readonly audioElement = new Audio()
  _playlist: readonly PlaylistTrack[] = []
  /** The key of the current track. Empty without one. */
  _currentTrackName = ''
  _playMode: PlayMode = playModes.sequential
  isPlaying = false
  /** In seconds. */
  currentTime = 0
  /** In seconds, 0 while unknown. */
  duration = 0
  showMiniPlayer = false
  /** In seconds, for each song that has been played, by its URL. */
  readonly durations = observable.map<string, number>()
  /** Where people have stopped listening to long recordings, in seconds. */
  readonly #places = new Map<string, number>()
  /** The song URLs of each mounted list. */
  readonly #mounted = new Set<readonly string[]>()
  #hasPlayer = false

  constructor() {
    makeObservable(this, {
      _playlist: observableRef,
      _currentTrackName: observable,
      _playMode: observable,
      isPlaying: observable,
      currentTime: observable,
      duration: observable,
      showMiniPlayer: observable,
      currentTrack: computed,
      addToPlaylist: action,
      setPlaylist: action,
      removeFromPlaylist: action,
      playTrackByName: action,
      closeMiniPlayer: action,
      clearPlaylist: action,
    })
    const { audioElement } = this
    // Only there do other players hear that it starts.
    document.body.append(audioElement)
    const listen = (name: keyof HTMLMediaElementEventMap, update: (event: Event) => void) =>
      audioElement.addEventListener(name, action(update))
    for (const name of ['play', 'pause'] as const) {
      listen(name, () => {
        this.isPlaying = !audioElement.paused
      })
    }
    listen('timeupdate', () => {
      this.currentTime = audioElement.currentTime
      if (this.duration >= longRecording) this.#places.set(this._currentTrackName, this.currentTime)
    })
    listen('loadedmetadata', () => {
      const place = this.#places.get(this._currentTrackName)
      if (place) audioElement.currentTime = place
    })
    listen('durationchange', () => {
      // Live streams have no end.
      this.duration = Number.isFinite(audioElement.duration) ? audioElement.duration : 0
      if (this.currentTrack && this.duration > 0) {
        this.durations.set(this.currentTrack.file.preview, this.duration)
      }
    })
    listen('error', (event) => {
      if (!audioElement.currentSrc) return
      console.error('play error:', event)
      this.isPlaying = false
    })
    listen('ended', () => {
      this.#places.delete(this._currentTrackName)
      this.playNext()
    })
    // The sign-in screen has no control to stop the music.
    event.on('user:signout', () => this.clearPlaylist())
  }

  get playlist() {
    return this._playlist
  }

  get playMode() {
    return this._playMode
  }

  set playMode(mode: PlayMode) {
    this._playMode = mode
  }

  get currentTrack(): PlaylistTrack | undefined {
    return this._playlist.find(({ file }) => trackKey(file) === this._currentTrackName)
  }

  get currentIndex(): number {
    return this.currentTrack ? this._playlist.indexOf(this.currentTrack) : -1
  }

  isCurrent(file: SongFile): boolean {
    return this._currentTrackName === trackKey(file)
  }

  /** Adds a song unless the playlist already contains it. Plays it if asked, or if there is no current one. */
  addToPlaylist(file: SongFile, metadata?: TrackMetadata, playNow = false) {
    if (!this._playlist.some((track) => trackKey(track.file) === trackKey(file))) {
      this._playlist = [...this._playlist, { file, metadata, addedAt: Date.now() }]
      this.showMiniPlayer = true
    }
    if (playNow || !this.currentTrack) void this.playTrackByName(trackKey(file))
  }

  /** Adds songs without playing them. The metadata is found by the name of the file. */
  setPlaylist(files: readonly SongFile[], metadata: ReadonlyMap<string, TrackMetadata> = new Map()) {
    const tracks = new Map(this._playlist.map((track) => [trackKey(track.file), track]))
    for (const file of files) {
      const track = { file, metadata: metadata.get(file.name), addedAt: Date.now() }
      if (!tracks.has(trackKey(file))) tracks.set(trackKey(file), track)
    }
    this._playlist = [...tracks.values()]
    this.showMiniPlayer = true
  }

  removeFromPlaylist(key: string) {
    const index = this._playlist.findIndex(({ file }) => trackKey(file) === key)
    const wasCurrent = key === this._currentTrackName
    this._playlist = this._playlist.filter(({ file }) => trackKey(file) !== key)
    if (index < 0 || !wasCurrent) return
    if (this._playlist.length === 0) return this.closeMiniPlayer()
    // Nothing is left to repeat, so the following song plays.
    if (this._playMode === playModes.repeatOne) this.#play(this._playlist[index % this._playlist.length])
    else this.playNext()
  }

  async playTrackByName(key: string) {
    const track = this._playlist.find(({ file }) => trackKey(file) === key)
    if (!track) return
    const { audioElement } = this
    audioElement.pause()
    this.currentTime = 0
    this.duration = 0
    this._currentTrackName = key
    if (!track.file.preview) return audioElement.removeAttribute('src')
    audioElement.src = attachmentFileUrl(track.file.preview)
    this.showMiniPlayer = true
    // At once, without waiting for metadata: browsers allow playing only within the press that asks for it.
    await playMedia(audioElement)
  }

  async togglePlay() {
    if (!this.audioElement.paused) return this.audioElement.pause()
    if (this.audioElement.hasAttribute('src')) await playMedia(this.audioElement)
  }

  playNext() {
    const { _playlist: list, _playMode: mode } = this
    if (mode === playModes.repeatOne) return this.#play(this.currentTrack)
    if (mode === playModes.shuffle) return this.#play(list[Math.floor(Math.random() * list.length)])
    this.#play(list[(this.currentIndex + 1) % list.length])
  }

  playPrevious() {
    if (this.currentTrack) this.#play(this._playlist.at(this.currentIndex - 1))
  }

  seek(seconds: number) {
    if (Number.isFinite(this.audioElement.duration)) this.audioElement.currentTime = seconds
  }

  togglePlayMode() {
    const following = { 0: 1, 1: 2, 2: 0 } as const
    this._playMode = following[this._playMode]
  }

  closeMiniPlayer() {
    this.showMiniPlayer = false
    this.audioElement.pause()
    this._currentTrackName = ''
  }

  clearPlaylist() {
    this._playlist = []
    this.closeMiniPlayer()
  }

  /** Lets music play on when its card unmounts, as the mini player can stop it. Returns a cleanup function. */
  registerPlayer(): () => void {
    this.#hasPlayer = true
    return () => {
      this.#hasPlayer = false
    }
  }

  /** Registers the songs of a mounted list. Returns a cleanup function. */
  registerSongs(previews: readonly string[]): () => void {
    this.#mounted.add(previews)
    return () => {
      this.#mounted.delete(previews)
      // Blogs and shared notes have no mini player.
      if (this.#hasPlayer || this.audioElement.paused) return
      window.setTimeout(() => {
        const isMounted = [...this.#mounted].some((urls) => urls.includes(this._currentTrackName))
        if (!isMounted) this.audioElement.pause()
      }, remountTime)
    }
  }

  #play(track: PlaylistTrack | undefined) {
    if (track) void this.playTrackByName(trackKey(track.file))
  }
}
