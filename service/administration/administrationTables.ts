/** What an administrator has set for everybody, encrypted: some of it is secret. */
interface WorkspaceSettingTable {
  key: string
  sealedJson: string
}

export interface AdministrationTables {
  workspaceSetting: WorkspaceSettingTable
}
