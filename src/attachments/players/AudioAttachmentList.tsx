import { type MouseEvent, useEffect, useState } from 'react'
import { LegacyApi } from '../../stores/legacyApi/LegacyApi.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import type { ComposerFile } from '../ComposerFile.ts'
import { foldedAudioCount } from '../foldedAudioCount.ts'
import { durationText, isVoiceRecording } from './audioFile.ts'
import { MusicCard } from './MusicCard.tsx'
import { MusicManagerStore, type MusicMetadata } from './MusicManagerStore.ts'
import { VoiceMessagePlayer } from './VoiceMessagePlayer.tsx'

interface AudioAttachmentListProps {
  /** All files of the note. */
  files: readonly ComposerFile[]
  /** The note is only read. */
  preview?: boolean
  onDelete?: (file: ComposerFile) => void
}

/** Recordings and songs. Only the first few show until people ask for all. */
export function AudioAttachmentList({ files, ...actions }: AudioAttachmentListProps) {
  const { t } = useTranslation()
  const [isExpanded, setExpanded] = useState(false)
  /** What folds away stays until it has folded. */
  const [isRestThere, setRestThere] = useState(false)
  const sounds = files.filter(({ previewType }) => previewType === 'audio')
  const metadata = useMusicMetadata(sounds.map(({ preview }) => preview))
  // A recording has a player of its own, which could not stop it in the shared one.
  const songs = sounds.filter((file) => !isVoiceRecording(file))
  const addresses = songs.map(({ preview }) => preview).join('\n')
  useEffect(() => {
    if (addresses) return RootStore.Get(MusicManagerStore).showSongs(addresses.split('\n'))
  }, [addresses])

  const play = (file: ComposerFile) => {
    const music = RootStore.Get(MusicManagerStore)
    if (music.isCurrent(file)) return music.togglePlay()
    music.addToPlaylist(file, metadata.get(file.preview), true)
    for (const other of songs) music.addToPlaylist(other, metadata.get(other.preview))
  }
  const toggle = (event: MouseEvent) => {
    event.stopPropagation()
    setExpanded(!isExpanded)
    setRestThere(true)
  }
  const show = (file: ComposerFile) =>
    isVoiceRecording(file) ? (
      <VoiceMessagePlayer key={file.preview} file={file} fileDuration={durationText(file)} {...actions} />
    ) : (
      <MusicCard
        key={file.preview}
        file={file}
        metadata={metadata.get(file.preview)}
        onToggle={() => play(file)}
        {...actions}
      />
    )

  if (sounds.length === 0) return null
  return (
    <div className="audio-list">
      {sounds.slice(0, foldedAudioCount).map(show)}
      {sounds.length > foldedAudioCount && (
        <>
          <div
            className="audio-rest"
            data-expanded={isExpanded || undefined}
            inert={!isExpanded}
            onTransitionEnd={({ target, currentTarget }) => {
              if (target === currentTarget && !isExpanded) setRestThere(false)
            }}
          >
            <div className="audio-list">{isRestThere && sounds.slice(foldedAudioCount).map(show)}</div>
          </div>
          <button type="button" className="audio-toggle" aria-expanded={isExpanded} onClick={toggle}>
            {isExpanded ? t('collapse') : `${t('show-all')} (${sounds.length})`}
            <IconlyFlatIcon name={isExpanded ? 'chevron-up' : 'chevron-down'} width={16} />
          </button>
        </>
      )}
    </div>
  )
}

async function fetchMetadata(preview: string): Promise<MusicMetadata> {
  try {
    const filePath = preview.includes('s3file') ? new URL(preview, window.location.href).href : preview
    return await LegacyApi.public.musicMetadata.query({ filePath })
  } catch (error) {
    console.error('Nothing is known about a song:', error)
    return {}
  }
}

/** What the service knows about songs, by their addresses. */
function useMusicMetadata(previews: readonly string[]): ReadonlyMap<string, MusicMetadata> {
  const [known, setKnown] = useState<ReadonlyMap<string, MusicMetadata>>(new Map())
  const addresses = previews.join('\n')
  useEffect(() => {
    let isShown = true
    const asked = addresses
      .split('\n')
      .map(async (preview) => [preview, await fetchMetadata(preview)] as const)
    void Promise.all(asked).then((entries) => isShown && setKnown(new Map(entries)))
    return () => {
      isShown = false
    }
  }, [addresses])
  return known
}
