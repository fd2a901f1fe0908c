import './administration.css'
import { useMutation, useQuery } from '@tanstack/react-query'
import type { AdminUserRow } from '../../contracts/administration/adminUser.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { deletion } from '../../transport/deletion.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { LoadFailure } from '../../ui/controls/loading/LoadFailure.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { SettingsCard } from '../../ui/settings/SettingsCard.tsx'
import { SettingsRow, SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'
import { AdminTable } from './AdminTable.tsx'
import { confirmDeletion } from './confirmDeletion.ts'
import { UserEditForm } from './UserEditForm.tsx'

export function UserListSettings() {
  const { t } = useTranslation()
  const { workspace } = useApi()
  const {
    data: users,
    isLoading,
    error,
    refetch,
  } = useQuery(workspace.users.queryOptions(undefined, { staleTime: 0 }))
  // `confirmDeletion` reports failures.
  const { mutateAsync: deleteUser } = useMutation({
    ...deletion(workspace.deleteUser.mutationOptions({ meta: { isQuiet: true } })),
    // Not awaited: the message would wait for the list.
    onSettled: () => void refetch(),
  })

  const edit = (user?: AdminUserRow) =>
    DialogStore.show({
      title: t(user ? 'edit-user' : 'create-user'),
      isDismissable: false,
      content: <UserEditForm user={user} onTried={refetch} />,
    })
  const remove = ({ id, name }: AdminUserRow) =>
    confirmDeletion(t('after-deletion-all-user-data-will-be-cleared-and-unrecoverable', { name }), () =>
      deleteUser({ id }),
    )

  return (
    <SettingsCard icon="tabler:users" title={t('user-list')} description={t('user-list-description')}>
      <div className="settings-rows">
        <SettingsRow
          leftContent={<SettingsRowLabel title={`${t('user-list')}${users ? ` (${users.length})` : ''}`} />}
          rightContent={
            <Button
              size="sm"
              variant="primary"
              startContent={<Icon icon="tabler:user-plus" width={16} />}
              onClick={() => edit()}
            >
              {t('create-user')}
            </Button>
          }
        />
        {isLoading && (
          <div className="grid place-items-center p-6">
            <LoadingIcon />
          </div>
        )}
        {error && !users && <LoadFailure text={error.message} onRetry={refetch} />}
        {users && (
          <AdminTable columns={['name-db', 'nickname', 'role', 'login-type', 'action']}>
            {users.map((user) => (
              <UserRow key={user.id} user={user} onEdit={() => edit(user)} onDelete={() => remove(user)} />
            ))}
          </AdminTable>
        )}
      </div>
    </SettingsCard>
  )
}

interface UserRowProps {
  user: AdminUserRow
  onEdit: () => void
  onDelete: () => void
}

function UserRow({ user, onEdit, onDelete }: UserRowProps) {
  const { t } = useTranslation()
  const isOneself = user.id === RootStore.Get(UserStore).id
  return (
    <tr>
      <td>
        <bdi>{user.name}</bdi>
        {user.email && user.email !== user.name && (
          <small className="block text-muted">
            <bdi>{user.email}</bdi>
          </small>
        )}
      </td>
      <td>
        <bdi>{user.nickname}</bdi>
      </td>
      <td>
        <span className="role-chip">{user.role}</span>
      </td>
      <td>{user.loginType === 'oauth' ? 'oauth' : t('password')}</td>
      <td>
        <IconButton tooltip="edit-user" icon="tabler:edit" containerSize={40} onClick={onEdit} />
        {/* Administrators delete their own account in its settings, which ask for more confirmation. */}
        {!isOneself && (
          <IconButton
            tooltip="delete"
            icon="tabler:trash"
            containerSize={40}
            classNames={{ base: 'text-danger' }}
            onClick={onDelete}
          />
        )}
      </td>
    </tr>
  )
}
