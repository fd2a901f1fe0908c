/** Settings for the whole installation. Encrypted, because some are secret. */
interface WorkspaceSettingTable {
  key: string
  sealedJson: string
}

export interface AdministrationTables {
  workspaceSetting: WorkspaceSettingTable
}
