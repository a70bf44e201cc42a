import type { Entry } from '../../navigation/stack.ts';
import { KtToast } from '../feedback/KtToast.tsx';

/** Asks what has become of the thing that a question is about, and answers in words; with nothing while it is as it was. */
export type News = () => Promise<string | undefined>;

/** Does what was answered, and then the question goes. It throws what `run` throws, and the question stays for another try. */
export type Answer = (run: () => Promise<unknown>) => Promise<void>;

/**
 * Opens a question, or a form, about something that others may settle first. Another one may stand in its place by then, and
 * no answer is meant for that: so the question looks for `news` all the time, once more before anything is sent, and goes
 * with its words.
 *
 *     openQuestion(news, (answer) => KtNoTitleDialog.show('确定…吗？', () => request(() => answer(send))));
 */
export function openQuestion(news: News, open: (answer: Answer) => Entry): void {
  let isAnswered = false;
  const answer: Answer = async (run) => {
    isAnswered = true;
    try {
      const words = await news();
      if (words) KtToast.showToast(words);
      else await run();
      question.close();
    } catch (failure) {
      isAnswered = false;
      void look({ isQuiet: true }); // the failure is told already
      throw failure;
    }
  };
  const look = async ({ isQuiet = false } = {}) => {
    const words = await news().catch(() => undefined);
    if (!words || isAnswered || !question.mounted) return;
    question.close();
    if (!isQuiet) KtToast.showToast(words);
  };
  const question = open(answer);
  const timer = setInterval(() => void look(), 5000);
  void question.result.then(() => clearInterval(timer));
}
