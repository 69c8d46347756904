export interface VisitEntry {
  questionnaireId: string;
  subject: unknown;
  dashboardId: number;
}

/** The site tablet's visits. A handheld has none, so their forms have nothing to add when they are complete. */
export const VisitService = {
  async createEventAtEntryVariables(_entry: VisitEntry): Promise<unknown> {
    return undefined;
  },
};
