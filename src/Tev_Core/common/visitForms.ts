/** The tablet's forms at the start and end of a visit, which are completed without a questionnaire view. */
export const visitForms = ['P_VisitStart', 'P_VisitEnd'];
