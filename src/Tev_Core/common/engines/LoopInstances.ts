/*
 * Holds the answers of a repeating part of a questionnaire in memory, one instance for each
 * repeat. The fields have to be set first, because adding an instance turns them into blank answer
 * records; values, display texts and statuses are then written into those records. Methods without
 * a position work on the instance at `currentLoopNumber`, which callers must set beforehand.
 * Positions shift when instances are inserted or removed, whereas `uniqueIDForView` stays with its
 * instance. Everything lives as long as the engine is held under its key.
 */
import { BaseTevEngine } from './BaseTevEngine';
import { checkHistoricalEntries, type LoopAnswer, type LoopField, type LoopInstance } from './loopInstance';
import { loopingStatus } from './loopingStatus';

/** The instances of one loop, in the order in which they were added, with the values of their questions. */
export class LoopInstances extends BaseTevEngine {
  declare fields: LoopField[];
  declare loopingValuesObj: LoopInstance[];
  declare historicalLoopingValuesObj: LoopInstance[];
  declare numMaxLoops: number;
  /** The position of the instance that is being added, edited or deleted. */
  declare currentLoopNumber: number;
  /** An instance that was set aside and may come back. */
  declare tempLoopingObj: Partial<LoopInstance>;

  /**
   * Runs from the base constructor, and only when no engine is held under the key yet.
   */
  override initializeValues(): void {
    this.fields = [];
    this.loopingValuesObj = [];
    this.historicalLoopingValuesObj = [];
    this.numMaxLoops = 0;
    this.currentLoopNumber = 0;
    this.tempLoopingObj = {};
  }

  setFields(fields: LoopField[]): void {
    this.fields = fields;
  }

  getFields(): LoopField[] {
    return this.fields;
  }

  setNumMaxLoops(count: number | string): void {
    // Text such as "3" becomes a number, because the check for a full loop compares strictly.
    this.numMaxLoops = Number(count);
  }

  getNumMaxLoops(): number {
    return this.numMaxLoops;
  }

  setCurrentLoopNumber(position: number): void {
    this.currentLoopNumber = position;
  }

  getCurrentLoopNumber(): number {
    return this.currentLoopNumber;
  }

  getNumLoopingItems(): number {
    return this.loopingValuesObj.length;
  }

  getLoopingObjArr(): LoopInstance[] {
    return this.loopingValuesObj;
  }

  getLastIndexInLooping(): number {
    return this.loopingValuesObj.length - 1;
  }

  /** Whether the loop is full. Historical entries don't count. */
  checkIfMaxLoopExceeded(): boolean {
    // The maximum starts at 0, so an empty loop counts as full until `setNumMaxLoops` has been
    // called.
    return this.loopingValuesObj.length === this.numMaxLoops;
  }

  getHistoricalData(): LoopInstance[] {
    return this.historicalLoopingValuesObj;
  }

  setHistoricalData(entries: LoopInstance[]): void {
    checkHistoricalEntries(entries);
    // Keeps the caller's array itself, not a copy.
    this.historicalLoopingValuesObj = entries;
  }

  addNewStorageObject(): void {
    // Appends blank records without moving `currentLoopNumber` or checking the maximum; a status
    // is absent until one is set.
    this.loopingValuesObj.push({
      questionObjs: this.fields.map(({ questionID, questionIT, localOnly, dataType }) => ({
        questionID,
        questionIT,
        localOnly,
        dataType,
        value: '',
        prevValue: '',
        displayValue: '',
      })),
      uniqueIDForView: this.unusedID(),
      historical: false,
    });
  }

  /** The current time, or the next free one: a clock that was set back must not name two instances alike. */
  private unusedID(): string {
    let time = new Date().getTime();
    // With 1000 and 1001 taken at time 1000, the new instance gets 1002.
    while (this.findLoopIndexByUniqueIDForView(String(time)) !== null) time += 1;
    return String(time);
  }

  findLoopIndexByUniqueIDForView(id: string): number | null {
    const position = this.loopingValuesObj.findIndex(({ uniqueIDForView }) => uniqueIDForView === id);
    // Callers must compare the result with null, since 0 is a valid position.
    return position < 0 ? null : position;
  }

  getUniqueIDForViewUsingLoopIndex(index: number | string): string | null {
    return this.loopingValuesObj[Number(index)]?.uniqueIDForView ?? null;
  }

  deleteLastLoopInstance(): void {
    this.loopingValuesObj.pop();
  }

  deleteALoopInstance(index: number): void {
    // Later instances move down one position, and `currentLoopNumber` isn't adjusted.
    this.loopingValuesObj.splice(index, 1);
  }

  deleteCurrentLoopingInstance(): void {
    this.deleteALoopInstance(this.currentLoopNumber);
  }

  deleteALoopInstanceByFirstStoringObj(index: number): void {
    this.tempLoopingObj = this.loopingValuesObj[index];
    this.deleteALoopInstance(index);
  }

  addTempLoopInstanceBack(index: number): void {
    // Of A, B, C, setting aside position 1 leaves A, C, and inserting at 1 restores A, B, C. The
    // copy is shallow, so its records are shared with `tempLoopingObj` until that is emptied.
    this.loopingValuesObj.splice(index, 0, { ...(this.tempLoopingObj as LoopInstance) });
  }

  emptyTempLoopingObj(): void {
    this.tempLoopingObj = {};
  }

  /** A question's record in the instance at a position, which must exist. */
  protected answerOf(questionID: string, index: number): LoopAnswer | undefined {
    return this.loopingValuesObj[index].questionObjs.find((answer) => answer.questionID === questionID);
  }

  /** The records of the instance at a position; none when it doesn't exist. */
  protected answersAt(index: number): LoopAnswer[] {
    return this.loopingValuesObj[index]?.questionObjs ?? [];
  }

  getValue(questionID: string, index: number): string | null {
    // A falsy value and an unknown question both read as null; a position without an instance
    // throws.
    return this.answerOf(questionID, index)?.value || null;
  }

  getDisplayValue(questionID: string, index: number): string | null {
    return this.answerOf(questionID, index)?.displayValue || null;
  }

  getDisplayValueByUniqueIDForView(questionID: string, id: string): string | null {
    const index = this.findLoopIndexByUniqueIDForView(id);
    return index === null ? null : this.getDisplayValue(questionID, index);
  }

  updateValue(questionID: string, value: string | undefined, index: number): void {
    // Leaves `displayValue` as it was; that is updated separately.
    this.change(questionID, index, { value });
  }

  /** Keeps the current instance's values, so that an edit can be undone. */
  updatePreviousValue(): void {
    for (const answer of this.answersAt(this.currentLoopNumber)) answer.prevValue = answer.value;
  }

  getStatusOfLoop(questionID: string, index: number): number | undefined | null {
    const answer = this.answerOf(questionID, index);
    // Null means that there is no such question; undefined means that its record has no status
    // yet.
    return answer ? answer.status : null;
  }

  setStatusOfLoop(questionID: string, index: number, status: number): void {
    this.change(questionID, index, { status });
  }

  setStatusOfQuestionID(questionID: string, status: number): void {
    this.setStatusOfLoop(questionID, this.currentLoopNumber, status);
  }

  setOperationStatusToEdit(index: number): void {
    for (const answer of this.answersAt(index)) answer.status = loopingStatus.STATUS_EDIT;
  }

  setOperationStatusToDelete(index: number): void {
    for (const answer of this.answersAt(index)) answer.status = loopingStatus.STATUS_DEL;
  }

  setOperationStatusOfSpecificQuestionIDToEdit(questionID: string, index: number): void {
    this.setStatusOfLoop(questionID, index, loopingStatus.STATUS_EDIT);
  }

  private change(questionID: string, index: number, changes: Partial<LoopAnswer>): void {
    // For an unknown question the changes land in a throwaway object and are lost; a missing
    // instance throws in `answerOf`.
    Object.assign(this.answerOf(questionID, index) ?? {}, changes);
  }
}
