import { QV } from '@/application';
import { type Role, Roles } from '../storage/models/designRecords';
import type { RoleRecord } from './types';

/** The study's roles as the running app reads them. */
export const buildRoles = (records: readonly RoleRecord[]): Roles => new Roles([...records]);

export const findRole = (id?: string): Role | undefined =>
  id === undefined ? undefined : (QV.StudyDesign.roles.get(id) as Role | undefined);

/** The kind of keyboard with which users of a role enter their password. */
export const getRoleInputType = (roleId?: string): string =>
  findRole(roleId)?.get('passwordInputType') ?? 'password';
