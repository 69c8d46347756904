import { QV } from './application';

/** Codes that the back end answers with are text; HTTP statuses are numbers, 0 standing for a time-out. */
QV.ServiceErr = {
  SUBJECT_NOT_ACTIVATED: '0',
  INCORRECT_SECURITY_ANSWER: '2',
  SERVER_ERROR: '5',
  SUBJECT_NOT_FOUND: '6',
  HTTP_TIMEOUT: 0,
  HTTP_BAD_REQUEST: 400,
  HTTP_UNAUTHORIZED: 401,
  HTTP_FORBIDDEN: 403,
  HTTP_NOT_FOUND: 404,
  HTTP_METHOD_NOT_ALLOWED: 405,
  HTTP_SERVER_ERROR: 500,
};
