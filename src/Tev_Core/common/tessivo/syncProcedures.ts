/** The stored procedures of a custom sync: one for each kind of device. */
export interface SyncProcedures {
  kind: string;
  handheld: string;
  tablet: string;
  /** Its answer would replace what the queued reports are about to tell the back end. */
  waitsForReports?: boolean;
}

/** The syncs that store what they bring, by their operation of the web service. One that failed is made up for. */
export const syncProcedures: Record<string, SyncProcedures> = {
  getFullSyncData: {
    kind: 'full',
    handheld: 'Tev_MVXFullSyncSQLV1',
    tablet: 'Tev_TabletFullSyncSQLV1',
    waitsForReports: true,
  },
  getPartialSyncData: {
    kind: 'partial',
    handheld: 'Tev_MVXPartialSyncSQLV1',
    tablet: 'Tev_TabletPartialSyncSQLV1',
  },
};
