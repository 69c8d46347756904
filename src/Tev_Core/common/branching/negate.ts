/*
 * Registers a branch function that calls another by name and turns its result round. A missing or
 * unknown name rejects, so it can't pass for a condition that is false.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import type { BranchFunction } from './branchFunctions';

const logger = new Logger('TevBranching:negate');

/** The opposite of another branch function, which gets the same record. */
export const negate: BranchFunction = async (branch, view) => {
  const { branchFunctions } = QV.Branching;
  const name = branch.branchParams?.toNegate;
  if (typeof name !== 'string' || !Object.hasOwn(branchFunctions, name)) {
    logger.error(`toNegate does not name a branch function: ${name}`);
    return Promise.reject();
  }
  // Since the record is shared, a target that the named function changes stays changed, whatever
  // the negated result is.
  const result = await branchFunctions[name](branch, view);
  // Negating undefined would give true and take the branch, so it is rejected.
  if (result === undefined) {
    logger.error(`No branching function called ${name} exists`);
    return Promise.reject();
  }
  return !result;
};

QV.Branching.branchFunctions.negate = negate;
