import { alertError } from './files';

/** What keeps an import from beginning, or nothing. */
function problemWith(input: HTMLInputElement | null | undefined): string | undefined {
  const { File, FileList, FileReader, Blob } = window;
  if (!File || !FileList || !FileReader || !Blob) {
    return 'The File APIs are not fully supported in this browser.';
  }
  if (!input) return 'Unable to locate the file input element.';
  if (!input.files) return 'This browser does not seem to support the "files" property of file inputs.';
  return input.files.length ? undefined : 'Please select a file before clicking "Import"';
}

function read(file: File): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error);
    reader.readAsText(file);
  });
}

/**
 * Imports each chosen file by itself. `take` says whether a file's record could be stored; an error, such as a full
 * storage, counts as a no. Calls back once, with whether all went in.
 */
export async function importFiles(
  input: HTMLInputElement | null | undefined,
  take: (record: unknown) => boolean | Promise<boolean>,
  callback: (success: boolean) => void,
): Promise<void> {
  const problem = problemWith(input);
  if (problem) {
    window.alert(problem);
    callback(false);
    return;
  }
  const importFile = async (file: File): Promise<boolean> => {
    try {
      const record = JSON.parse(await read(file));
      return Boolean(record) && (await take(record));
    } catch (error) {
      alertError(String(error));
      return false;
    }
  };
  const results = await Promise.all([...input!.files!].map(importFile));
  const success = !results.includes(false);
  if (!success) window.alert('An error occurrred during import');
  callback(success);
}
