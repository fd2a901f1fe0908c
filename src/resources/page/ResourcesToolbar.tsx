import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { AsyncButton, Button } from '../../ui/controls/buttons/Button.tsx'
import {
  BackAwareDropdown,
  DropdownMenuGroup,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
} from '../../ui/controls/menus/DropdownMenu.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { FinderSearchField } from '../browser/FinderSearchField.tsx'
import type { ResourceFilter } from './useResources.ts'

interface ResourcesToolbarProps extends FilterProps {
  searchText: string
  onSearch: (text: string) => void
  onNewFolder: () => void
  onUpload: () => void
  isUploading: boolean
}

export function ResourcesToolbar(props: ResourcesToolbarProps) {
  const { searchText, onSearch, onNewFolder, onUpload, isUploading } = props
  const { t } = useTranslation()
  const isWide = useMediaQuery(wideScreen)
  return (
    <div className="resource-tools">
      <FinderSearchField value={searchText} onChange={onSearch} />
      {isWide ? (
        <>
          <FilterMenu {...props} />
          <Button
            startContent={<IconlyFlatIcon name="folder" width={18} animate trigger="hover" />}
            onClick={onNewFolder}
          >
            {t('new-folder')}
          </Button>
        </>
      ) : (
        <MoreMenu {...props} />
      )}
      <AsyncButton
        variant="primary"
        size={isWide ? 'md' : 'icon'}
        isLoading={isUploading}
        aria-label={t('upload')}
        data-onboarding-target="resource-upload"
        startContent={<IconlyFlatIcon name="upload" width={18} animate trigger="hover" />}
        onClick={onUpload}
      >
        {isWide && t('upload')}
      </AsyncButton>
    </div>
  )
}

interface FilterProps {
  filter: ResourceFilter
  onFilterChange: (filter: ResourceFilter) => void
}

const filters: ResourceFilter[] = ['all', 'unfiled', 'with-note']

function FilterMenu({ filter, onFilterChange }: FilterProps) {
  const { t } = useTranslation()
  return (
    <BackAwareDropdown
      align="end"
      aria-label={t('filter')}
      trigger={
        <Button
          data-active={filter !== 'all' || undefined}
          startContent={<IconlyFlatIcon name="filter" width={18} animate trigger="click" />}
        >
          {t(`filter-${filter}`)}
        </Button>
      }
    >
      <FilterChoice filter={filter} onFilterChange={onFilterChange} />
    </BackAwareDropdown>
  )
}

function MoreMenu({ filter, onFilterChange, onNewFolder }: FilterProps & { onNewFolder: () => void }) {
  const { t } = useTranslation()
  return (
    <BackAwareDropdown
      align="end"
      trigger={
        <Button size="icon" aria-label={t('more')} data-active={filter !== 'all' || undefined}>
          <Icon icon="tabler:dots" width={20} />
        </Button>
      }
    >
      <DropdownMenuItem onClick={onNewFolder}>
        <IconlyFlatIcon name="folder" width={16} />
        {t('new-folder')}
      </DropdownMenuItem>
      <DropdownMenuSeparator />
      <DropdownMenuGroup>
        <DropdownMenuLabel>{t('filter')}</DropdownMenuLabel>
        <FilterChoice filter={filter} onFilterChange={onFilterChange} />
      </DropdownMenuGroup>
    </BackAwareDropdown>
  )
}

function FilterChoice({ filter, onFilterChange }: FilterProps) {
  const { t } = useTranslation()
  return (
    <DropdownMenuRadioGroup value={filter} onValueChange={onFilterChange}>
      {filters.map((value) => (
        <DropdownMenuRadioItem key={value} value={value} closeOnClick>
          {t(`filter-${value}`)}
        </DropdownMenuRadioItem>
      ))}
    </DropdownMenuRadioGroup>
  )
}
