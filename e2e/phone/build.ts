import { builtApp } from '../../tools/builtApp';

/** The tests open the app as it is now, whoever starts them. */
export default async function setup(): Promise<void> {
  await builtApp('android', console.log);
}
