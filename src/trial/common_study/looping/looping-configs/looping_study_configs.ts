export interface LoopingScreen {
  screenID: string;
  /** The one question of the loop on this screen. */
  questionID: string;
  questionIT: string;
}

export interface LoopEntry {
  /** The item group of the loop's questions. It also names the loop's engine. */
  loopingIG: string;
  loopingEngineName: string;
  firstAddScreen?: string;
  /** The screen that asks before an instance is deleted, and the answer that confirms it. */
  deleteConfig?: { deleteScreenID: string; deleteQuestionIT: string; deleteVal: string };
  loopingScreens?: LoopingScreen[];
}

export interface LoopDefinition {
  questionnaireID: string;
  loopingIGsArr?: LoopEntry[];
}

/** The loop of a training module, whose screens have their numbers in common. */
function trainingLoop(questionnaireID: string, loopingIG: string, screens: string): LoopDefinition {
  const [add, value, remove] = [3, 4, 5].map((number) => `${screens}_LOOP${number}`);
  return {
    questionnaireID,
    loopingIGsArr: [
      {
        loopingIG,
        loopingEngineName: 'LoopingStorageEngine',
        firstAddScreen: add,
        deleteConfig: { deleteScreenID: remove, deleteQuestionIT: remove, deleteVal: '1' },
        loopingScreens: [add, value, remove].map((screenID) => ({
          screenID,
          questionID: `${screenID}_q1`,
          questionIT: `${screenID}_q1`,
        })),
      },
    ],
  };
}

/** The loops of the study's questionnaires. */
export const loops: LoopDefinition[] = [
  trainingLoop('HHTrainingModule', 'HH_Looping_1', 'HHTrainingModule_180'),
  trainingLoop('TrainingModuleT', 'TT_Looping_1', 'TrainingModuleT_200'),
];
