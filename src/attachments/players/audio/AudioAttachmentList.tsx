import { type MouseEvent, useEffect, useState } from 'react'
import type { TrackMetadata } from '../../../contracts/music/trackMetadata.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { apiClient } from '../../../transport/apiClient.ts'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'
import type { ComposerFile } from '../../ComposerFile.ts'
import { attachmentFileUrl, isLocalFile } from '../../fileUrls.ts'
import { collapsedAudioCount } from '../PlayerPlaceholders.tsx'
import { durationText } from '../playTime.ts'
import { MusicManagerStore } from './MusicManagerStore.ts'
import { MusicPlayer } from './MusicPlayer.tsx'
import { VoiceMessagePlayer } from './VoiceMessagePlayer.tsx'

interface AudioAttachmentListProps {
  /** All files of the note. */
  files: readonly ComposerFile[]
  /** Read-only. */
  preview?: boolean
  onDelete?: (file: ComposerFile) => void
}

/** The voice recordings and songs of a note. Only the first few are shown until the list is expanded. */
export function AudioAttachmentList({ files, ...actions }: AudioAttachmentListProps) {
  const { t } = useTranslation()
  const [isExpanded, setExpanded] = useState(false)
  /** The rest stays mounted until its closing transition has ended. */
  const [isRestMounted, setRestMounted] = useState(false)
  const audioFiles = files.filter(({ previewType }) => previewType === 'audio')
  // Voice recordings are never in the playlist: their cards could not pause the shared player.
  const songs = audioFiles.filter((file) => !isVoiceRecording(file))
  const addresses = songs.map(({ preview }) => preview).join('\n')
  const metadata = useMusicMetadata(addresses)
  useEffect(() => {
    if (addresses) return RootStore.Get(MusicManagerStore).registerSongs(addresses.split('\n'))
  }, [addresses])

  const play = (file: ComposerFile) => {
    const music = RootStore.Get(MusicManagerStore)
    if (music.isCurrent(file)) return void music.togglePlay()
    music.addToPlaylist(file, metadata.get(file.preview), true)
    for (const other of songs) music.addToPlaylist(other, metadata.get(other.preview))
  }
  const toggle = (event: MouseEvent) => {
    event.stopPropagation()
    setExpanded(!isExpanded)
    setRestMounted(true)
  }
  const renderPlayer = (file: ComposerFile) =>
    isVoiceRecording(file) ? (
      <VoiceMessagePlayer key={file.preview} file={file} fileDuration={durationText(file)} {...actions} />
    ) : (
      <MusicPlayer
        key={file.preview}
        file={file}
        metadata={metadata.get(file.preview)}
        onToggle={() => play(file)}
        {...actions}
      />
    )

  if (audioFiles.length === 0) return null
  return (
    <div className="audio-list">
      {audioFiles.slice(0, collapsedAudioCount).map(renderPlayer)}
      {audioFiles.length > collapsedAudioCount && (
        <>
          <div
            className="audio-rest"
            data-expanded={isExpanded || undefined}
            inert={!isExpanded}
            onTransitionEnd={({ target, currentTarget }) => {
              if (target === currentTarget && !isExpanded) setRestMounted(false)
            }}
          >
            <div className="audio-list">
              {isRestMounted && audioFiles.slice(collapsedAudioCount).map(renderPlayer)}
            </div>
          </div>
          <button type="button" className="audio-toggle" aria-expanded={isExpanded} onClick={toggle}>
            {isExpanded ? t('collapse') : `${t('show-all')} (${audioFiles.length})`}
            <IconlyFlatIcon name={isExpanded ? 'chevron-up' : 'chevron-down'} width={16} />
          </button>
        </>
      )}
    </div>
  )
}

/** Recordings of earlier versions are only recognised by their names. */
const isVoiceRecording = ({ name, isUserVoiceRecording }: ComposerFile) =>
  isUserVoiceRecording || name.startsWith('my_recording_')

async function fetchMetadata(preview: string): Promise<TrackMetadata> {
  // The service doesn't know files that are still uploading.
  if (isLocalFile(preview)) return {}
  try {
    const filePath = preview.includes('s3file') ? new URL(preview, window.location.href).href : preview
    const { coverUrl, ...song } = await apiClient.public.musicMetadata.query({ filePath })
    return { ...song, coverUrl: coverUrl && attachmentFileUrl(coverUrl) }
  } catch (error) {
    console.error('The metadata of a song could not be loaded:', error)
    return {}
  }
}

/** Loads the metadata of songs, whose URLs stand on a line each. Returns it by these. */
function useMusicMetadata(addresses: string): ReadonlyMap<string, TrackMetadata> {
  const [metadata, setMetadata] = useState<ReadonlyMap<string, TrackMetadata>>(new Map())
  useEffect(() => {
    if (!addresses) return
    let isMounted = true
    const requests = addresses
      .split('\n')
      .map(async (preview) => [preview, await fetchMetadata(preview)] as const)
    void Promise.all(requests).then((entries) => isMounted && setMetadata(new Map(entries)))
    return () => {
      isMounted = false
    }
  }, [addresses])
  return metadata
}
