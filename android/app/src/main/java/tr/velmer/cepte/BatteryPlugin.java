package tr.velmer.cepte;

import android.annotation.SuppressLint;
import android.content.Context;
import android.content.Intent;
import android.net.Uri;
import android.os.PowerManager;
import android.provider.Settings;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;

/** The app's exemption from battery optimisation, without which messages may wait until the app is opened. */
@CapacitorPlugin(name = "Battery")
public class BatteryPlugin extends Plugin {

    @PluginMethod
    public void isIgnoring(PluginCall call) {
        PowerManager power = (PowerManager) getContext().getSystemService(Context.POWER_SERVICE);
        JSObject result = new JSObject();
        result.put("ignoring", power.isIgnoringBatteryOptimizations(getContext().getPackageName()));
        call.resolve(result);
    }

    // Messages about patients who wait are what the exemption exists for.
    @SuppressLint("BatteryLife")
    @PluginMethod
    public void requestIgnore(PluginCall call) {
        open(call, Settings.ACTION_REQUEST_IGNORE_BATTERY_OPTIMIZATIONS);
    }

    @PluginMethod
    public void openSettings(PluginCall call) {
        open(call, Settings.ACTION_APPLICATION_DETAILS_SETTINGS);
    }

    private void open(PluginCall call, String action) {
        try {
            getActivity().startActivity(new Intent(action, Uri.parse("package:" + getContext().getPackageName())));
            call.resolve();
        } catch (RuntimeException e) {
            call.reject("Ayar ekranı açılamadı", e);
        }
    }
}
